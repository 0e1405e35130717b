#include "game/config/ConfigMap.h"

#include "game/config/tables/Activities.h"
#include "game/config/tables/Anniversary.h"
#include "game/config/tables/BigMaps.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Bullets.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/EchoDream.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Funds.h"
#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/LobbyShop.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/RunRewards.h"
#include "game/config/tables/RunShops.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Scenes.h"
#include "game/config/tables/SeasonPass.h"
#include "game/config/tables/SeasonTalents.h"
#include "game/config/tables/Seasons.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/SignIns.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Spawns.h"
#include "game/config/tables/Talents.h"
#include "game/config/tables/Talks.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/Texts.h"
#include "game/config/tables/WarTokens.h"
#include "game/config/tables/Weapons.h"
#include "game/config/tables/WeeklyGames.h"

namespace vobrk {

namespace {

template <class... Tables>
std::vector<TableClass> ClassesOf() {
    return {TableClass::Of<Tables>()...};
}

}  // namespace

const std::vector<TableClass>& ConfigMap::list() {
    // Never destroyed, since tables refer to it until the program ends.
    static const auto& classes = *new auto(
        ClassesOf<
            AchievementConfig, AffixationConfig, AIBornConfig, AnniversaryPoolConfig, AnniversaryRewardConfig,
            AnniversarySignConfig, BaseTxLocalizeConfig, BaseSettingConfig, BigAIBornConfig,
            BigAIBornItemConfig, BigMapConfig, BigMapIntroduceConfig, BigMapTypeCardRandomConfig,
            BirthAndEesurrectionEffectConfig, BottleConfig, BuffSkillConfig, BulletConfig, CardComboConfig,
            CardConfig, CardPackageConfig, CardRewardConfig, CardRewardRandomConfig,
            CardRewardRecommendConfig, CardShopConfig, CardUpgradeConfig, ChangeBaseSettingConfig,
            ChannelIDConfig, CheapConfig, CommonRuleConfig, CountConfig, CountMapConfig, DailySignConfig,
            DailyTaskComboConfig, DailyTaskConfig, DeepDarkMapConfig, DollMachineConfig,
            DreamDramaSummerConfig, EchoDreamLevelConfig, EchoDreamNodeConfig,
            EchoDreamRankNewPlayerRewardConfig, EchoDreamRankRobotConfig, EnergyTreasureBoxConfig,
            FactorConfig, FallDirectlyConfig, FireBookConfig, FlipCardTurnConfig, ForgingConfig,
            FundGiftConfig, FundGiftInfoConfig, GameTypeRewardIntroduceConfig, GiftpackConfig,
            GiftpackRandomRuleConfig, GiftpackRebateConfig, GiftPackRecommendConfig, GiftPackRefreshConfig,
            GoldConfig, GoldFallConfig, HuntingActivitySortConfig, InviteConfig, LauncherConfig, LevelConfig,
            LoadingTipsConfig, LogInPosterConfig, LongBigMapConfig, MagicBoxManualConfig, MapRandomConfig,
            MaterialConfig, MaterialFallConfig, MaterialGainFilterConfig, NewBigMapConfig,
            NewCardGiveCardConfig, NewCardPackageConfig, NewCardPoolConfig, NewCardTypeConfig,
            NewDeepDarkConfig, NewFirstRechargeLoginRewardConfig, NewHonorTypeConfig, NewHunterConfig,
            NewHunterItemConfig, NewIDBConfig, NewPlayerRevelConfig, NewTalentLevelConfig, NewTowerConfig,
            NewTreasureConfig, NewTreasureItemConfig, NPCTalkConfig, OpenTreasureConfig,
            OpenTreasureItemConfig, OutsideShopConfig, OutsideShopItemConfig, PayConfig, PetAdditionConfig,
            PetConfig, PetLevelConfig, PetSigilConfig, PetStarLevelConfig, PlayerEmojiConfig,
            PlayerHeadConfig, PlayerHeadFrameConfig, PlayerLevelConfig, PlayerLevelTitleConfig,
            PlayerReturnActivityGuideConfig, PlayerReturnBattlePassConfig, PlayerReturnCheckInConfig,
            PlayerReturnPanelConfig, PlayerTitleConfig, PlayerTrailEffectConfig, PrefabInitConfig,
            PropertyAdditionConfig, PropertyConfig, PropertyLevelIntroduceConfig, PropertyStrengthenConfig,
            RelicsConfig, RelicsDropTypeConfig, RelicsPoolConfig, RelicsSetConfig, RelicsTypeConfig,
            RelicsUpgradeConfig, ReplacerRewardConfig, ReviveConfig, SampleConfig, SatisfiedConfig,
            SceneConfig, SceneReplaceConfig, SceneReplaceItemConfig, SeasonBattlePassCheckInConfig,
            SeasonBattlePassConfig, SeasonBattlePassRewardConfig, SeasonBattlePassShopConfig, SeasonConfig,
            SeasonLogoConfig, SeasonRankRewardConfig, SeasonTalentConfig, SeasonTalentPageConfig,
            SeasonWarTokenConfig, ShipBodyEffectConfig, ShipEffectConfig, ShopConfig, ShopRandomConfig,
            ShopRefreshableConfig, SkillAdditionConfig, SkillComboConfig, SkillConditionConfig, SkillConfig,
            SkillContainerConfig, SkillHolderConfig, SkinConfig, StaticSceneObjConfig, TalentConfig,
            TalentLevelConfig, TalentPageConfig, TalkSelfConfig, TaskConfig, TileChangeBaseConfig,
            TimeLevelConfig, TrapConfig, TreasureConfig, TreasureFallConfig, TurnActivityConfig,
            TwentyEightDaysSignConfig, UnlockItemConfig, WarTokenAdvancedConfig, WeaponConfig,
            WeeklyActivityConfig, WeeklyCardTurnConfig, WeeklyGoldMinerConfig, WeeklyRollConfig>());
    return classes;
}

const TableClass* ConfigMap::Find(std::string_view name) {
    for (const TableClass& tableClass : list()) {
        if (tableClass.name == name) return &tableClass;
    }
    return nullptr;
}

}  // namespace vobrk
