#include "game/config/TalentLevelData.h"

#include "engine/base/Text.h"
#include "game/config/tables/Talents.h"

namespace vobrk {

void TalentLevelData::Set(int newLevel, int newExperience) {
    level = newLevel;
    experience = newExperience;
    addExperience = 0;
    SetNeedExperience();
}

void TalentLevelData::SetNeedExperience() {
    const auto* row = TalentLevelConfig::Instance->GetAt(level);
    needExperience = row ? row->Exp : -1;
}

int TalentLevelData::AddExperience(int amount) {
    while (CanAddExperience() && amount > 0) {
        const int missing = needExperience - experience;
        if (amount < missing) {
            experience += amount;
            addExperience += amount;
            return 0;
        }
        addExperience += missing;
        amount -= missing;
        level++;
        experience = 0;
        SetNeedExperience();
    }
    return amount;
}

std::string TalentLevelData::GetExp() const {
    return CanAddExperience() ? Text("{0}/{1}", experience, needExperience) : "Max";
}

std::string TalentLevelData::GetAddExp() const {
    return addExperience == 0 ? "" : Text("+{0}", addExperience);
}

float TalentLevelData::GetSliderValue() const {
    return needExperience > 0 ? static_cast<float>(experience) / static_cast<float>(needExperience) : 1;
}

}  // namespace vobrk
