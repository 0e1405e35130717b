#include <algorithm>
#include <set>

#include "engine/ui/RecyclingRows.h"
#include "game/account/UserDataManager.h"
#include "game/config/PlainLooks.h"
#include "game/config/RankedPlaces.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/RankList.h"
#include "game/panels/modes/battlefield/NewIDBBaseNotification.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

struct Ranked {
    int rank = 0, skin = 0, score = 0, time = 0;
    std::string name{}, hero{}, frame{};
};

// The best run comes first, with everybody who played it. Each player is listed only once, in their best run.
std::vector<Ranked> PlacesOf(const S2C_IDBRankInfo& told) {
    std::vector<Ranked> places;
    std::set<std::string> placed;
    int rank = 0;
    for (size_t run = 0; run < told.roomNicknameArray.size() && rank < RankedPlaces::battlefield; run++) {
        const auto heroes = RankPlayers(At(told.characterName, run), At(told.roomNicknameArray, run)),
                   skins = RankPlayers(At(told.characterSkin, run), At(told.characterHeadFrame, run));
        const size_t before = places.size();
        for (size_t i = 0; i < heroes.size(); i++) {
            if (!placed.insert(heroes[i].name).second) continue;
            const std::string frame = At(skins, i).name;
            places.push_back({.rank = rank + 1,
                              .skin = std::atoi(At(skins, i).head.c_str()),
                              .score = At(told.gameResult, run),
                              .time = At(told.gameTime, run),
                              .name = heroes[i].name,
                              .hero = heroes[i].head,
                              .frame = frame.empty() ? PlainLooks::frame : frame});
        }
        if (places.size() > before) rank++;
    }
    return places;
}

// The chest for a place. Better places have chests of rarer colours.
std::string ChestOf(int rank) {
    constexpr int lastOfBand[] = {1, 2, 3, 10, 20, 50}, colours[] = {4, 3, 3, 2, 1, 1, 0};
    const auto band = std::ranges::lower_bound(lastOfBand, rank) - std::begin(lastOfBand);
    return Text("ChestTreasure/chestRewardLIcon_{0}_0", colours[band]);
}

// The best scores of this period in the battlefield, from the last answer that the entrance got.
class NewIDBRankNotification : public BaseUIPanel {
public:
    struct Line : Elements {
        EL(Image, rankImg);
        EL(Label, rankText);
        EL(Image, headImg);
        EL(Label, nameText);
        EL(Label, scoreText);
        EL(Label, runTimeText);
        EL(Button, rewardBtn);
        EL(Image, RankIcon);

        void Show(const Ranked& place) {
            constexpr int medals = 3;
            constexpr Color metals[medals] = {{1, 0.85f, 0.42f}, {0.8f, 0.85f, 0.93f}, {0.87f, 0.6f, 0.4f}};
            rankText->text = std::to_string(place.rank);
            rankImg->SetActive(place.rank <= medals);
            if (place.rank <= medals) rankImg->color = metals[place.rank - 1];
            HeadIconUtil::SetHeadIcon(*headImg, place.hero, place.skin);
            nameText->text = UserDataManager::SpecialAppearance_NickName(place.frame, place.name);
            scoreText->text = std::to_string(place.score);
            runTimeText->text = Utils::DeltaTimeCountdown(static_cast<float>(place.time) / 1000, false);
            RankIcon->SetSprite(ChestOf(place.rank));
            rewardBtn->SetClick([] { UIPanelManager::ShowPanel("NewIDBRewardNotification"); });
        }
    };
    EL(Button, closeBtn);
    EL(Label, tipsText);
    RecyclingRows<Line> places{*this, "places", "Line"};
    Group<Line> own{*this, "own"};
    EL(Label, noneText);
    EL(Label, noOwnText);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        tipsText->text = Utils::GetTranslationSafely("IDBRanking");
        OnReply<S2C_IDBRankInfo>([this](const S2C_IDBRankInfo&) { RefereshRankData(); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        RefereshRankData();
    }

private:
    void RefereshRankData() {
        const auto* entry = UIPanelManager::GetPanel<NewIDBBaseNotification>();
        const S2C_IDBRankInfo told = entry && entry->rankData ? *entry->rankData : S2C_IDBRankInfo();
        const std::vector<Ranked> all = PlacesOf(told);
        places.Fill(static_cast<int>(all.size()),
                    [all](Line& line, int index) { line.Show(all[static_cast<size_t>(index)]); });
        places->GoTo(0);
        noneText->SetActive(all.empty());
        const int score = std::atoi(std::string(At(told.selfBest, 3)).c_str()),
                  time = std::atoi(std::string(At(told.selfBest, 4)).c_str());
        const auto mine = std::ranges::find_if(all, [&](const Ranked& place) {
            return place.score == score && place.time == time &&
                   place.name == UserDataManager::Instance()->Nickname;
        });
        const bool isRanked = !told.selfBest.empty() && mine != all.end();
        own->SetActive(isRanked);
        noOwnText->SetActive(!isRanked);
        if (isRanked) own->Show(*mine);
    }
};

const PanelClass<NewIDBRankNotification> registered;

}  // namespace

}  // namespace vobrk
