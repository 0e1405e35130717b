#pragma once
#include <array>
#include <string_view>

namespace vobrk {

// The names of all events. Raisers often narrow one to an entity or a kind by appending text:
// Text("{0}{1}", EventName::GameEvent::OnSpeedChange, holderIndex).
struct EventName {
#define EVENT(name) static constexpr std::string_view name = GROUP #name

#define GROUP "TutorialMenuEvent"
    struct TutorialMenuEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnJoinedLobby);
        EVENT(OnJoinedRoom);
        EVENT(OnCreateRoom);
        EVENT(OnPlayerConnect);
        EVENT(OnPlayerDisconnect);
        EVENT(OnLeftRoom);
        EVENT(OnReconnectRoomMsgBack);
    };
#undef GROUP

#define GROUP "GameEvent"
    struct GameEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnCharacterCreate);
        EVENT(OnCharacterDead);
        EVENT(OnLocalCharacterDead);
        EVENT(OnPlayerCharacterReborn);
        EVENT(OnPlayerCharacterDead);
        EVENT(OnMonsterCharacterDead);
        EVENT(OnCharacterDestroy);
        EVENT(OnCharcterReborn);
        EVENT(OnPlayerHurtEnemy);
        EVENT(OnPlayerKillEnemy);
        EVENT(OnPlayerBeHurt);
        EVENT(OnPlayerGetGold);
        EVENT(OnLocalCharcterReborn);
        EVENT(OnSkillContainerUse);
        EVENT(OnSkillContainerStart);
        EVENT(OnSkillContainerEnd);
        EVENT(OnStartAccumlate);
        EVENT(OnStopAccumlate);
        EVENT(OnEndAccumlate);
        EVENT(OnHammerWeaponUse);
        EVENT(OnHammerWeaponStartAccumlate);
        EVENT(OnHammerWeaponStop);
        EVENT(OnHammerWeaponAnimationInit);
        EVENT(OnChangeSkillHolder);
        EVENT(OnNPCTalk);
        EVENT(OnPlayerTalk);
        EVENT(OnTalkEnd);
        EVENT(OnPickUpGold);
        EVENT(OnPickUpStar);
        EVENT(OnSpeak);
        EVENT(OnCountDown);
        EVENT(OnPickUpChange);
        EVENT(OnBeHurt);
        EVENT(OnAim);
        EVENT(OnPlayerStateChange);
        EVENT(OnWeaponChange);
        EVENT(OnWeaponChangeLobby);
        EVENT(OnSurviveCountDown);
        EVENT(OnSurviveCount);
        static constexpr std::string_view OnSurviveCountVictory = "OnSurviveCountVictory";
        EVENT(OnReload);
        EVENT(OnShowBanner);
        EVENT(OnFinish);
        EVENT(OnBeginBeSaved);
        EVENT(OnStopBeSaved);
        EVENT(OnSavePlayer);
        EVENT(OnMissionInit);
        EVENT(OnUpdateMission);
        EVENT(OnBuffSkillUIInit);
        EVENT(OnCharacterDisappear);
        EVENT(OnLevelPass);
        EVENT(OnForceQuit);
        EVENT(OnReviveCount);
        EVENT(OnCloseReviveCount);
        EVENT(OnAddBlood);
        EVENT(OnPlayerTransform);
        EVENT(OnPlayerTransformReset);
        EVENT(OnPlayerTransformData);
        EVENT(OnNewPlayerTalk);
        EVENT(OnNewPlayerTalkDelay);
        EVENT(OnNewNPCTalk);
        EVENT(OnNewTalkEnd);
        EVENT(OnNewTalkBegin);
        EVENT(OnNewTalkBeginTime);
        EVENT(OnNewTalkEndTime);
        EVENT(OnForceHideTalk);
        EVENT(OnForceHideSpeak);
        EVENT(OnNewSelect);
        EVENT(OnSpeedChange);
        EVENT(OnDelayTriggerFindWarpGate);
        EVENT(OnMiniMapItemRegsiter);
        EVENT(OnMiniMapItemRemove);
        EVENT(OnCardComboChange);
        EVENT(OnPlayerSelectReward);
        EVENT(OnShowBlood);
        EVENT(OnTimelineNpcTalk);
        EVENT(OnTimelineNpcTalkEnd);
        EVENT(OnShowEye);
        EVENT(OnHideEye);
        EVENT(OnUpdateConnectSteate);
        EVENT(OnArbitrationPlayerChange);
        EVENT(OnShopItemRefreh);
        EVENT(OnSingleBuffSkillUIInit);
        EVENT(OnSpecialBuffSkinllUIInit);
        EVENT(OnCardPackageEnergyChange);
        EVENT(OnCardActive);
        EVENT(OnBuySucces);
        EVENT(OnBuyFail);
        EVENT(OnPickUpPotion);
        EVENT(OnPortalAppear);
        EVENT(OnBrushTime);
        EVENT(OnSyntheticCard);
        EVENT(OnNewReviveTimeCountDown);
        EVENT(OnLoadADFail);
        EVENT(OnWatchSucces);
        EVENT(OnPlayADFial);
        EVENT(OnPrologueFirstActiveCard);
        EVENT(OnChangeUIMode);
        EVENT(OnChangeCharacterFinish);
        EVENT(OnUseScreenSkill);
        EVENT(OnChangePreviewMode);
        EVENT(OnHunterLevelUp);
        EVENT(OnWeaponSkillCombo);
        EVENT(OnLockWeapon);
        EVENT(OnCreateWarpGate);
        EVENT(OnCannotUseSkillOrWeaponSkill);
        EVENT(OnGameEventOnOpenCardChooseDDSView);
        static constexpr std::string_view OnLootBoxUpdate = "GameEventOnTrophyBoxUpdate";
        static constexpr std::string_view OnLootBackPackUpdate = "GameEventOnTrophyBackPackUpdate";
        static constexpr std::string_view OnLootBoxStausChange = "GameEventTrophyBoxStausChange";
        static constexpr std::string_view OnStateFrameLocalPlayerCreate = "OnStateFrameLocalPlayerCreate";
        EVENT(OnShowPlayerTitle);
        EVENT(ShowEvacuate);
        EVENT(OnChecksumReceived);
        EVENT(OnNOK);
    };
#undef GROUP

#define GROUP "DailyTaskEvent"
    struct DailyTaskEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnKillEnemy);
        EVENT(OnSpecialTriggerReward);
        EVENT(OnCreateWarpGate);
        EVENT(OnPickUpWeapon);
        EVENT(OnTriggerCrystal);
        EVENT(OnUseBottle);
        EVENT(OnSpendGold);
        EVENT(OnGameFinish);
        EVENT(OnPlayerPickUpCard);
        EVENT(OnActiveCardCombo);
        EVENT(OnConfirmPayTalk);
        EVENT(OnActiveCard);
        EVENT(OnPlaerGameTime);
        EVENT(OnMapHPAndShield);
        EVENT(OnMapMaxSpeed);
        EVENT(OnHasSkin);
    };
#undef GROUP

#define GROUP "RedImageEvent"
    struct RedImageEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnFollowRedImageCreate);
        EVENT(OnFollowRedImageDestroy);
        EVENT(Achievement);
        EVENT(NewHunter);
        static constexpr std::array AllStr = {Achievement, NewHunter};
    };
#undef GROUP

#define GROUP "BigMapEvent"
    struct BigMapEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnShowPathBtn);
        EVENT(OnHidePathBtn);
        EVENT(OnShowLevelInfo);
        EVENT(OnArbitrationPlayerChange);
        EVENT(OnShowLevelType);
        EVENT(OnPlayerSelect);
        EVENT(OnBeginGame);
        EVENT(OnShowChatView);
    };
#undef GROUP

#define GROUP "UserDataEvent"
    struct UserDataEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnFriendListUpdate);
        EVENT(OnJoystickTypeChange);
        EVENT(OnUserChooseHeroChange);
        EVENT(OnMoneyChange);
        EVENT(OnUserChangeSkin);
        EVENT(OnRealTypeChange);
        EVENT(OnJoystickOffsetChange);
        static constexpr std::string_view AdjustableUIApplyChange = "AdjustableUIApplyChange";
        EVENT(OnGetMomentRedPoint);
        EVENT(OnS2CLogin);
        EVENT(OnNewPackageAllPanelUpdate);
        EVENT(OnVitalityRefresh);
        EVENT(OnEpitaphSpaceDataUpdate);
        EVENT(OnPlayerReturn);
        EVENT(OnPlayerReturnEntrance);
        EVENT(OnHideDevazaScreenEffect);
        EVENT(OnRecommendGift);
        EVENT(OnFlipCardActivityEntrance);
        EVENT(OnBuffAboveHeightChange);
        EVENT(OnBuffAboveDisplayChange);
        EVENT(OnNewPlayerRevel);
    };
#undef GROUP

#define GROUP "RoomDataEvent"
    struct RoomDataEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnMatchingTimeChange);
        EVENT(OnSpriteChange);
        EVENT(OnDifficulty);
        EVENT(OnChapterDifficulty);
    };
#undef GROUP

#define GROUP "RoomEvent"
    struct RoomEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnLightFactorChange);
        EVENT(OnThrownOut);
        EVENT(OnIDBStoreRefresh);
        EVENT(OnIDBStoreBuy);
        EVENT(OnIDBStoreUpgrade);
        EVENT(OnDDSRefresh);
        EVENT(OnDDSSlotStatusChange);
    };
#undef GROUP

#define GROUP "BeginnerGuideEvent"
    struct BeginnerGuideEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnChangeSceneTriggerRegister);
        EVENT(OnTreasureTriggerRegister);
        EVENT(OnTreasureTriggerOpen);
        EVENT(OnActiveTriggerTrigger);
        EVENT(OnRewardNotificationShow);
        EVENT(OnRewardNotificationClickFirst);
        EVENT(OnOpenCardMagicBox);
        EVENT(OnOpenBackPack);
    };
#undef GROUP

#define GROUP "TalentEvent"
    struct TalentEvent {
        static constexpr std::string_view BaseStr = GROUP;
        EVENT(OnMyRoleDataRefresh);
    };
#undef GROUP

#undef EVENT
};

}  // namespace vobrk
