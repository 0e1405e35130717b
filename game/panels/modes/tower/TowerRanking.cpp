#include "game/panels/modes/tower/TowerRanking.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/account/UserDataManager.h"
#include "game/config/PlainLooks.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/HeadIconUtil.h"
#include "game/words/Marks.h"

namespace vobrk {

// Each text has the values for all members of a party, separated by "|".
void TowerRanking::Add(const std::string& heroes, const std::string& skins, const std::string& names,
                       const std::string& frames, const std::string& cards, int floor, int time) {
    constexpr size_t mostPlayers = 4;
    const auto allHeroes = Split(heroes, '|'), allSkins = Split(skins, '|'), allNames = Split(names, '|'),
               allFrames = Split(frames, '|');
    TowerRank rank{.place = 1, .floor = floor, .time = time};
    if (!places.empty()) {
        const TowerRank& before = places.back();
        const bool isEqual = floor == before.floor && time == before.time;
        rank.place = before.place + !isEqual;
    }
    for (size_t i = 0; i < std::min(allNames.size(), mostPlayers); i++) {
        const std::string frame = At(allFrames, i);
        rank.players.push_back({.hero = At(allHeroes, i),
                                .name = UserDataManager::SpecialAppearance_NickName(
                                    frame.empty() ? PlainLooks::frame : frame, WithoutMarks(allNames[i])),
                                .skin = std::atoi(At(allSkins, i).c_str())});
    }
    if (!cards.empty()) rank.cards = Split(cards, '|');
    places.push_back(rank);
}

// `selfBest` has hero, level, skin, floor, time and deck of the player's best run in this ranking, then the
// highest floor in any party, and the place.
void TowerRanking::FindOwn(const BaseProtocol::Strings& selfBest) {
    if (selfBest.size() < 8 || std::string(selfBest[0]).empty()) return;
    auto number = [&](size_t place) { return std::atoi(std::string(selfBest[place]).c_str()); };
    best = Best{selfBest[0], number(2), number(6)};
    if (number(7) < 1) return;
    const std::string cards = selfBest[5];
    own = TowerRank{.place = number(7),
                    .players = {{.hero = selfBest[0],
                                 .name = UserDataManager::SpecialAppearance_NickName(
                                     "", UserDataManager::Instance()->Nickname),
                                 .skin = number(2)}},
                    .floor = number(3),
                    .time = number(4),
                    .cards = cards.empty() ? std::vector<std::string>() : Split(cards, '|')};
    AddMates(*own);
}

// If the player's run is in the list, adds the heads of the others who took part in it.
void TowerRanking::AddMates(TowerRank& run) const {
    const TowerRank::Player self = run.players.at(0);
    for (const TowerRank& rank : places) {
        if (rank.floor != run.floor || rank.time != run.time) continue;
        const auto found = std::ranges::find_if(
            rank.players, [&](auto& player) { return player.hero == self.hero && player.skin == self.skin; });
        if (found == rank.players.end()) continue;
        for (const TowerRank::Player& player : rank.players)
            if (&player != &*found)
                run.players.push_back({.hero = player.hero, .name = "", .skin = player.skin});
        return;
    }
}

void TowerRankRow::Show(const TowerRank& rank, const std::string& rewardPanel) {
    constexpr int medals = 3;
    rankImage->SetActive(rank.place <= medals);
    rankText->text = std::to_string(rank.place);
    head.Fill(rank.players, [](Head& face, const TowerRank::Player& player, int) {
        HeadIconUtil::SetHeadIcon(*face.headImage, player.hero, player.skin);
    });
    name.Fill(rank.players, [](Name& line, const TowerRank::Player& player, int) {
        line.nameText->text = player.name;
        line.SetActive(!player.name.empty());
    });
    levelText->text = Utils::FormatTerm("层", rank.floor);
    timeText->text = Utils::DeltaTimeCountdown(static_cast<float>(rank.time) * 0.001f);
    // The first three places get the largest heaps of crystals.
    rankIcon->SetSprite(Text("ChestTreasure/IconChestMagicCrystal_{0}", std::max(7 - rank.place, medals)));
    rankRewardBtn->SetClick([rewardPanel] { UIPanelManager::ShowPanel(rewardPanel); });
    cardInfoBtn->SetActive(!rank.cards.empty());
    cardInfoBtn->SetClick([cards = rank.cards, player = rank.players.empty() ? "" : rank.players[0].name] {
        UIPanelManager::ShowPanel("NewCardPackageEditorSortNotification", cards,
                                  Utils::GetTranslationSafely("DarkCardIntroduce"),
                                  Utils::FormatTerm("DarkCardContent", player), false);
    });
}

}  // namespace vobrk
