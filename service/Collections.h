#pragma once
#include "game/config/GoodsType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/Skins.h"

namespace vobrk {

// Each kind of goods that has a table of its own, with the rows' key.
template <class Use>
void EachCollection(Use use) {
    use(GoodsType::Card, *NewCardPackageConfig::Instance, &NewCardPackageConfigRow::ID);
    use(GoodsType::Skin, *SkinConfig::Instance, &SkinConfigRow::ID);
    use(GoodsType::Relic, *RelicsConfig::Instance, &RelicsConfigRow::RelicsID);
    use(GoodsType::ShipEffect, *ShipBodyEffectConfig::Instance, &ShipBodyEffectConfigRow::ID);
    use(GoodsType::BirthEffect, *BirthAndEesurrectionEffectConfig::Instance,
        &BirthAndEesurrectionEffectConfigRow::ID);
    use(GoodsType::Head, *PlayerHeadConfig::Instance, &PlayerHeadConfigRow::ID);
    use(GoodsType::HeadFrame, *PlayerHeadFrameConfig::Instance, &PlayerHeadFrameConfigRow::ID);
    use(GoodsType::Pet, *PetConfig::Instance, &PetConfigRow::ID);
    use(GoodsType::TrailEffect, *PlayerTrailEffectConfig::Instance, &PlayerTrailEffectConfigRow::ID);
    use(GoodsType::Emoji, *PlayerEmojiConfig::Instance, &PlayerEmojiConfigRow::ID);
    use(GoodsType::Title, *PlayerTitleConfig::Instance, &PlayerTitleConfigRow::ID);
}

}  // namespace vobrk
