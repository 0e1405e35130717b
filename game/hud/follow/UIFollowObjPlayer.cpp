#include "game/hud/follow/UIFollowObjPlayer.h"

#include "engine/base/Kinds.h"
#include "engine/base/Utf8.h"
#include "game/account/UserDataManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Profile.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/hud/follow/UIFlyNum.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

using Event = EventName::GameEvent;

namespace {
const Kinds<Component>::Of<UIFollowObjPlayer> registered;
}

void UIFollowObjPlayer::Awake() {
    UIFollowObj::Awake();
    defaultOtherStateGridPos = otherStateGrid.Get()->anchoredPosition;
}

void UIFollowObjPlayer::Init(PropertyHolder& newHolder) {
    UIFollowObj::Init(newHolder);
    Hear(Event::OnBeginBeSaved, On(this, &UIFollowObjPlayer::OnBeginBeSaved));
    Hear(Event::OnStopBeSaved, On(this, &UIFollowObjPlayer::OnEndBeSaved));
    AddListener(Event::OnShowPlayerTitle, On(this, &UIFollowObjPlayer::ShowPlayerTitle));
    AddListener(EventName::UserDataEvent::OnBuffAboveHeightChange,
                On(this, &UIFollowObjPlayer::OnBuffAboveHeightChange));
    OnBuffAboveHeightChange(UserDataManager::Instance()->BuffAboveHeight);
    HearMessages(true);
    if (holder->isLocalPlayer()) {
        AddListener(Event::OnCardActive, On(&*cardEffect, &CardEffect::ShowActive));
        Hear(Event::OnSyntheticCard, On(&*syntheticCardEffect, &CardEffect::ShowSynthetic));
        Hear(Event::OnPickUpGold, On(this, &UIFollowObjPlayer::OnPickUpGold));
        Hear(Event::OnPickUpStar, On(this, &UIFollowObjPlayer::OnPickUpStar));
    }
    if (SceneName::IsRoomScene()) ShowPlayerTitle();
}

void UIFollowObjPlayer::ResetObj() {
    UIFollowObj::ResetObj();
    HearMessages(false);
    savePlayerTime = 0;
    saveBar->SetActive(false);
    cardEffect->Hide();
    syntheticCardEffect->Hide();
    emoji->Hide();
    playerTitle->Hide();
}

void UIFollowObjPlayer::OnDestroy() {
    UIFollowObj::OnDestroy();
    HearMessages(false);
}

void UIFollowObjPlayer::HearMessages(bool hears) {
    const Delegate chat = On(this, &UIFollowObjPlayer::OnChatCallBack),
                   title = On(this, &UIFollowObjPlayer::OnChangePlayerTitleCallBack);
    NetSystemManager::RemoveListener<C2S_Chat>(chat);
    NetSystemManager::RemoveListener<S2C_ChangePlayerTitle>(title);
    if (!hears) return;
    NetSystemManager::AddListener<C2S_Chat>(chat);
    NetSystemManager::AddListener<S2C_ChangePlayerTitle>(title);
}

void UIFollowObjPlayer::OnBuffAboveHeightChange(int height) {
    otherStateGrid.Get()->anchoredPosition =
        defaultOtherStateGridPos + Vector2{0, static_cast<float>(height)};
}

// --- Rescue

void UIFollowObjPlayer::Update() {
    UIFollowObj::Update();
    if (savePlayerTime != 0) saveBar->SetValue(ShareOf(savePlayerBeginTime, savePlayerTime));
}

void UIFollowObjPlayer::OnBeginBeSaved(FP begin, FP length) {
    savePlayerBeginTime = begin;
    savePlayerTime = length;
    saveBar->SetActive(true);
    nickNameText->SetActive(false);
}

void UIFollowObjPlayer::OnEndBeSaved() {
    savePlayerTime = 0;
    saveBar->SetActive(false);
    nickNameText->SetActive(hideBaseBar);
}

// --- What is picked up

void UIFollowObjPlayer::OnPickUpGold(int) {
    if (!LockvaneManager::IsReconnecting()) UIUtils::PlaySound("PickUpGoldSoundEffect");
}

void UIFollowObjPlayer::OnPickUpStar(int count) {
    if (LockvaneManager::IsReconnecting()) return;
    Owner()->Find("StarFlyText")->GetComponent<UIFlyText>()->FlyText(Text("+{0}", count));
}

// --- Chat and title

void UIFollowObjPlayer::OnChatCallBack(const C2S_Chat& message) {
    if (message.id != holder->owner->id) return;
    if (message.type == 1) emoji->Show(message.content, true);
    constexpr std::string_view love = "love/";
    if (!message.content.starts_with(love)) return;
    const auto text = std::string_view(message.content).substr(love.size());
    UserDataManager::Instance()->loveChat[holder->Owner()->name] = Utf16Prefix(text, 5);
}

void UIFollowObjPlayer::ShowPlayerTitle() {
    const auto titles = RoomState::Of(RoomCustomDataManager::Instance()->playerTitleDic, holder->owner->id);
    const auto* row = titles.empty() ? nullptr : PlayerTitleConfig::Instance->TryGet(titles[0]);
    if (row && row->SpecialAppearanceType != -1) playerTitle->Show(*row);
}

void UIFollowObjPlayer::OnChangePlayerTitleCallBack(const S2C_ChangePlayerTitle& reply) {
    if (!holder->isLocalPlayer() || reply.rtCode != ApiMessage::Success) return;
    if (const auto* row = PlayerTitleConfig::Instance->TryGet(reply.newTitle))
        playerTitle->UpdateTitleInfo(*row);
}

}  // namespace vobrk
