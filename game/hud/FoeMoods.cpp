#include "game/hud/FoeMoods.h"

#include "game/battle/rules/LevelManager.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Cards.h"

namespace vobrk {

std::vector<std::string> FoeMoods() {
    std::vector<std::string> signs;
    for (const std::string& id : LevelManager::GetAddBaseCard()) {
        const auto* card = CardConfig::Instance->TryGet(id);
        if (!card) continue;
        for (const std::string& buff : card->BuffSkill) {
            const auto* row = BuffSkillConfig::Instance->TryGet(buff);
            if (row && !row->UISingleSprite.empty()) signs.push_back(row->UISingleSprite);
        }
    }
    return signs;
}

}  // namespace vobrk
