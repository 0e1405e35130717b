#include "game/run/loadouts/SeasonTalents.h"

#include <algorithm>

#include "game/core/TextUtils.h"
#include "game/run/loadouts/Prerequisites.h"

namespace vobrk::SeasonTalents {

namespace {

std::string NameOf(int talent) {
    const auto* row = SeasonTalentConfig::Instance->Get(talent);
    return row->Translate(row->Name_TxLocalize);
}

std::string WhatConflicts(const SeasonTalentConfigRow& talent, const Learned& learned) {
    std::string reasons;
    for (int other : talent.ConflictTalent) {
        if (LevelOf(learned, other) == 0) continue;
        if (!reasons.empty()) reasons += "\n";
        reasons += Utils::FormatTerm("与已学魂力冲突", NameOf(other));
    }
    return reasons;
}

}  // namespace

int LevelOf(const Learned& learned, int talent) {
    const auto found = std::ranges::find(learned, talent, &S2C_TalentData::talentId);
    return found == learned.end() ? 0 : found->level;
}

int PointsIn(const Learned& learned) {
    int points = 0;
    for (const S2C_TalentData& talent : learned)
        points += SeasonTalentConfig::Instance->Get(talent.talentId)->TalentCostNum * talent.level;
    return points;
}

TalentUtil::LevelUp CanLevelUp(const SeasonTalentConfigRow& talent, const Learned& learned,
                               std::string& cannotReason) {
    using LevelUp = TalentUtil::LevelUp;
    const int level = LevelOf(learned, talent.ID);
    cannotReason.clear();
    if (level == 0) {
        cannotReason = WhatConflicts(talent, learned);
        if (!cannotReason.empty()) return LevelUp::Conflicts;
        std::string needs;
        const bool hasPrerequisites = HasPrerequisites(
            talent, [&](int other, int needed) { return LevelOf(learned, other) >= needed; },
            [&](int start, int end) {
                if (!needs.empty()) needs += "\n" + Utils::GetTranslationSafely("或者");
                for (int i = start; i < end; i++) {
                    const auto place = static_cast<size_t>(i);
                    if (LevelOf(learned, talent.NeedTalent[place]) >= talent.NeedTalentLevel[place]) continue;
                    if (!needs.empty()) needs += "\n";
                    needs += Utils::FormatTerm("需要级魂力", talent.NeedTalentLevel[place],
                                               NameOf(talent.NeedTalent[place]));
                }
            });
        if (!hasPrerequisites) return cannotReason = needs, LevelUp::NeedsOthers;
    }
    if (level < talent.Level) return LevelUp::Can;
    cannotReason = Utils::GetTranslationSafely("此魂力节点已满");
    return LevelUp::IsFull;
}

}  // namespace vobrk::SeasonTalents
