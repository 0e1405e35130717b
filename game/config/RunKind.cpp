#include "game/config/RunKind.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/config/Modes.h"
#include "game/config/tables/RunRewards.h"
#include "game/config/tables/Settings.h"

namespace vobrk {

namespace {

// The difficulty's tier from 1 to 3, by what the players have chosen. 0 if they chose more factors than there
// are tiers for.
int TierOf(const RunKind& run) {
    if (run.difficulty == 3 && run.chapterDifficulty >= 1 && run.chapterDifficulty <= 3)
        return run.chapterDifficulty;
    return run.lightFactors <= 2 ? 1 : run.lightFactors <= 4 ? 2 : run.lightFactors <= 6 ? 3 : 0;
}

}  // namespace

std::string RunKind::Rewards() const {
    const std::string key = InfoOf(gameType).countKey;
    if (gameType == GameType::SZBattle) return Text("{0}{1}-", key, difficulty);
    if (!key.empty()) return key;
    static constexpr const char* tiers[3][3] = {
        {"LongMapDifficulty-", "LongMapDifficulty2-", "LongMapDifficulty3-"},
        {"LongMapDifficultyDP-", "LongMapDifficulty2DP-", "LongMapDifficulty3DP-"},
        {"LongMapN4_1-", "LongMapN4_2-", "LongMapN4_3-"}};
    const int tier = TierOf(*this);
    const bool hasTiers = gameType != 0 && difficulty >= 1 && difficulty <= 3 && tier > 0;
    return hasTiers ? tiers[difficulty - 1][tier - 1] : map + "-";
}

std::optional<UnlockItem> RunKind::Chapter() const {
    static constexpr UnlockItem chapters[] = {UnlockItem::ChapterII, UnlockItem::ChapterIII,
                                              UnlockItem::ChapterIV};
    if (gameType != GameType::LongMap || difficulty < 1 || difficulty > 3) return {};
    return chapters[difficulty - 1];
}

std::vector<int> RunKind::Vitality() const {
    static constexpr const char* settings[] = {"CostVitality", "CostAbyssVitality", "CostChatpter4Vitality"};
    if (gameType != GameType::LongMap || difficulty < 1 || difficulty > 3) return {};
    const auto* row = BaseSettingConfig::Instance->TryGet(settings[difficulty - 1]);
    return row ? row->Value3 : std::vector<int>();
}

int DiamondsOf(const CountConfigRow& row, const std::string& told) {
    if (row.ID != InfoOf(GameType::DreamDrama).countKey) return row.DiamondBaseNum;
    const std::vector<std::string> parts = Split(told, '|');
    const int waves = parts.size() > 2 ? std::atoi(parts[2].c_str()) : 0;
    return row.DiamondBaseNum * std::clamp(waves, 0, wavesOfDrama) / wavesOfDrama;
}

}  // namespace vobrk
