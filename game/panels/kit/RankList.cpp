#include "game/panels/kit/RankList.h"

#include <cstdlib>

#include "game/account/UserDataManager.h"
#include "game/config/PlainLooks.h"
#include "game/ui/goods/HeadIconUtil.h"
#include "game/words/Marks.h"

namespace vobrk {

namespace {

std::vector<std::string> SplitAtBars(std::string_view text) {
    std::vector<std::string> parts;
    for (size_t begin = 0; begin <= text.size() && !text.empty();) {
        const size_t end = std::min(text.find('|', begin), text.size());
        parts.emplace_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

}  // namespace

std::string RankPlayer::ShownName() const {
    if (name.empty()) return "";
    return UserDataManager::SpecialAppearance_NickName(frame.empty() ? PlainLooks::frame : frame,
                                                       WithoutMarks(name));
}

std::vector<RankPlayer> RankPlayers(std::string_view heads, std::string_view names, std::string_view skins,
                                    std::string_view frames) {
    const auto pictures = SplitAtBars(heads), words = SplitAtBars(names), looks = SplitAtBars(skins),
               borders = SplitAtBars(frames);
    std::vector<RankPlayer> players;
    for (size_t i = 0; i < std::max(pictures.size(), words.size()); i++)
        players.push_back({At(pictures, i), At(words, i), std::atoi(At(looks, i).c_str()), At(borders, i)});
    return players;
}

void RankList::Row::Show(const RankEntry& entry) {
    constexpr int medals = 3;
    static const Color metals[medals] = {{1, 0.85f, 0.42f}, {0.8f, 0.85f, 0.93f}, {0.87f, 0.6f, 0.4f}};
    const bool hasMedal = entry.rank >= 1 && entry.rank <= medals;
    rankImg->SetActive(hasMedal);
    if (hasMedal) rankImg->color = metals[entry.rank - 1];
    rankText->text = entry.rank > 0 ? std::to_string(entry.rank) : "–";
    player.Fill(entry.players, [](Player& face, const RankPlayer& one, int) {
        HeadIconUtil::SetHeadIcon(*face.headImg, one.head, one.skin);
        face.nameText->text = one.ShownName();
    });
    resultText->text = entry.result;
    rankTimeText->text = entry.time;
}

void RankList::Show(std::vector<RankEntry> newEntries, const std::optional<RankEntry>& ownEntry) {
    entries = std::move(newEntries);
    noneText->SetActive(entries.empty());
    own->SetActive(ownEntry.has_value());
    if (ownEntry) own->Show(*ownEntry);
    const bool fromFirst = true;  // this may be another ranking than before
    places.Fill(
        static_cast<int>(entries.size()),
        [this](Row& row, int index) {
            row.Show(entries.at(static_cast<size_t>(index)));
            row.SetClick([this, index] {
                if (onChoose) onChoose(index);
            });
        },
        fromFirst);
}

}  // namespace vobrk
