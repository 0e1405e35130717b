#pragma once
#include <string_view>

namespace vobrk {

// The keys under which scene objects keep the values that were set for them. Scene
// data stores the texts, and several names may share one.
struct SerializeDataKey {
    static constexpr std::string_view ActiveKey = "Active";
    static constexpr std::string_view NormalBasalActiveKey = "NormalBasalActive";
    static constexpr std::string_view CreateObjKey = "CreateObjArray";
    static constexpr std::string_view DestroyObjKey = "DestroyObjArray";
    static constexpr std::string_view InsideHolderNeedNumKey = "InsideHolderNeedNum";
    static constexpr std::string_view InsideNeedTimeKey = "InsideNeedTime";
    static constexpr std::string_view InsideRadiusKey = "InsideRadius";
    static constexpr std::string_view LastTimeKey = "LastTimeKey";
    static constexpr std::string_view SurviveTypeKey = "SurviveTypeKey";
    static constexpr std::string_view SurviveCountKey = "SurviveCountKey";
    static constexpr std::string_view PropertyHolderKey = "PropertyHolderKey";
    static constexpr std::string_view TriggerKey = "TriggerKey";
    static constexpr std::string_view BoolKey = "BoolKey";
    static constexpr std::string_view BannerTextKey = "BannerTextKey";
    static constexpr std::string_view BannerSoundEffetKey = "BannerSoundEffetKey";
    static constexpr std::string_view BannerColorKey = "BannerColorKey";
    static constexpr std::string_view BottleKey = "BottleConfig";
    static constexpr std::string_view UseBottleKey = "UseBottle";
    static constexpr std::string_view IntKey = "IntKey";
    static constexpr std::string_view DestroyActive = "DestroyActive";
    static constexpr std::string_view SurviveBGM = "BGM";
    static constexpr std::string_view AnotherPortal = "AnotherPortal";
    static constexpr std::string_view CheckDestoryObjKey = "CheckDestoryObjKey";
    static constexpr std::string_view ConfigKey = "ConfigKey";
    static constexpr std::string_view ShowUIKey = "ShowUI";
    static constexpr std::string_view ResetTreasureTimeKey = "ResetTreasureTime";
    static constexpr std::string_view RestAnimatorIDKey = "RestAnimatorID";
    static constexpr std::string_view HolderNeedWeaponKey = "HolderNeedWeapon";
    static constexpr std::string_view PickUpShowNameKey = "PickUpShowName";
    static constexpr std::string_view DestroyDelayTimeKey = "DestroyDelayTime";
    static constexpr std::string_view GuideAliceTalkDelay = "Delay";
    static constexpr std::string_view GuideAliceTalkHeadIconPath = "HeadIconPath";
    static constexpr std::string_view GuideAliceTalkContent = "Content";
    static constexpr std::string_view GuideAliceTalkIndex = "AliceTalkItemIndex";
    static constexpr std::string_view GuideAliceTalkDuration = "Duration";
    static constexpr std::string_view TreasureConfigKey = "TreasureConfig";
    static constexpr std::string_view TreasureFallConfigKey = "TreasureFallConfig";
    static constexpr std::string_view CardConfigKey = "CardConfig";
    static constexpr std::string_view NextSceneKey = "NextScene";
    static constexpr std::string_view AutoChangeSceneKey = "AutoChangeScene";
    static constexpr std::string_view SceneBGMKey = "BGM";
    static constexpr std::string_view PlayerRunAudioKey = "PlayerRunAudio";
    static constexpr std::string_view RewardTimeKey = "RewardTime";
    static constexpr std::string_view RewardTreasureKey = "RewardTreasure";
    static constexpr std::string_view MissionNameKey = "MissionName";
    static constexpr std::string_view MissionSpritePathKey = "MissionSpritePath";
    static constexpr std::string_view MissionNumColorIntKey = "MissionNumColorInt";
    static constexpr std::string_view GameModeKey = "GameMode";
    static constexpr std::string_view DeathMatchTimeKey = "DeathMatchTime";
    static constexpr std::string_view SurvivalRaceTimeKey = "SurvivalRaceTime";
    static constexpr std::string_view IdbLimitTimeKey = "IdbLimitTime";
    static constexpr std::string_view OnlyCountDownTimeKey = "OnlyCountDownTime";
    static constexpr std::string_view GuideButtonKey = "GuideButton";
    static constexpr std::string_view OrthographicSizeKey = "OrthographicSize";
    static constexpr std::string_view StaticCamaraKey = "StaticCamara";
    static constexpr std::string_view AIAutoKey = "AIAuto";
    static constexpr std::string_view HaveFactorKey = "HaveFactor";
    static constexpr std::string_view CustomFactoKey = "CustomFactor";
    static constexpr std::string_view AddFactorKey = "AddFactor";
    static constexpr std::string_view FactorNoAllKey = "NoAll";
    static constexpr std::string_view FactorNoLightKey = "NoLight";
    static constexpr std::string_view FactorNoDarkKey = "NoDark";
    static constexpr std::string_view NoSerializePetKey = "NoSerializePet";
    static constexpr std::string_view NoSerializeNPCKey = "NoSerializeNPC";
    static constexpr std::string_view DisableRelicsKey = "DisableRelics";
    static constexpr std::string_view AIBornConfigKey = "AIBornConfig";
    static constexpr std::string_view BigAIBornConfigKey = "BigAIBornConfig";
    static constexpr std::string_view PropertyConfigKey = "PropertyConfig";
    static constexpr std::string_view NPCTalkConfigKey = "NPCTalkConfig";
    static constexpr std::string_view WeaponConfigKey = "WeaponConfig";
    static constexpr std::string_view BulletConfigKey = "BulletConfig";
    static constexpr std::string_view ShopConfigKey = "ShopConfig";
    static constexpr std::string_view TrapConfigKey = "TrapConfig";
    static constexpr std::string_view SkillHolderKey = "SkillHolder";
    static constexpr std::string_view GoldIdKey = "GoldId";
    static constexpr std::string_view IndexKey = "Index";
    static constexpr std::string_view HitPropertyDestroyKey = "HitPropertyDestroy";
    static constexpr std::string_view EndAnimTimeKey = "EndAnimTime";
    static constexpr std::string_view DelayTimeKey = "DelayTime";
    static constexpr std::string_view LongPressWeaponKey = "LongPressWeapon";
    static constexpr std::string_view AutoCreateKey = "AutoCreate";
    static constexpr std::string_view AutoCreateWhenDestroyKey = "AutoCreateWhenDestroy";
    static constexpr std::string_view DelayRunAIWhenStartKey = "DelayRunAIWhenStart";
    static constexpr std::string_view AITreeKey = "AITree";
    static constexpr std::string_view TalkAITreeKey = "TalkAITree";
    static constexpr std::string_view CannotTalkKey = "CannotTalk";
    static constexpr std::string_view CannotSetAsTargetKey = "CannotSetAsTarget";
    static constexpr std::string_view DontShowShowOutEffectKey = "DontShowShowOutEffect";
    static constexpr std::string_view MissileEffectKey = "MissileEffect";
    static constexpr std::string_view MuzzleFlashEffectKey = "MuzzleFlashEffect";
    static constexpr std::string_view ImpactEffectKey = "ImpactEffect";
    static constexpr std::string_view TrailEffectKey = "TrailEffect";
    static constexpr std::string_view ParticleEffectKey = "ParticleEffect";
    static constexpr std::string_view GuideKey = "GuideKey";
    static constexpr std::string_view ShadowDataKey = "ShadowData";
    static constexpr std::string_view StaticSceneObjConfigKey = "StaticSceneObjConfig";
    static constexpr std::string_view SpritePathKey = "SpritePath";
    static constexpr std::string_view BrokenAnimatorPathKey = "BrokenAnimatorPath";
};

}  // namespace vobrk
