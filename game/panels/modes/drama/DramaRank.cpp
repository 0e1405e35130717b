#include "game/account/UserDataManager.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/RankList.h"
#include "game/protocol/messages/RankMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

namespace {

// The players who have defended the dream's home for the most waves, in the shortest time.
class DreamDramaSummerRankNotification : public BaseUIPanel {
public:
    Group<RankList> ranks{*this, "ranks"};
    EL(Label, tips);  // says that the player isn't in the list
    EL(Button, showRewardBtn);
    EL(Button, closeBtn);

    void ShowWithParams(const S2C_RankDreamDramaSummer& reply) {
        Show();
        std::vector<RankEntry> entries;
        std::optional<RankEntry> own;
        const int waves = NumberAt(reply.selfBest, 3), time = NumberAt(reply.selfBest, 4);
        for (size_t i = 0; i < reply.roomNicknameArray.size(); i++) {
            const int passed = At(reply.gameResult, i), took = At(reply.gameTime, i);
            entries.push_back(
                {.rank = static_cast<int>(i) + 1,
                 .players = RankPlayers(At(reply.characterName, i), reply.roomNicknameArray[i],
                                        At(reply.characterSkin, i), At(reply.characterHeadFrame, i)),
                 .result = std::to_string(passed),
                 .time = Utils::DeltaTimeCountdown(static_cast<float>(took) * 0.001f)});
            // Others may have the same result. Then the place with the player's name is the right one.
            const bool isEqual = !At(reply.selfBest, 0).empty() && passed == waves && took == time;
            if (isEqual && (!own || IsWithPlayer(entries.back()))) own = entries.back();
        }
        ranks->Show(std::move(entries), own);
        tips->SetActive(!own);
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        showRewardBtn->SetClick([] { UIPanelManager::ShowPanel("DreamDramaSummerRewardNotification"); });
    }

private:
    template <class List>
    static int NumberAt(const List& list, size_t place) {
        return std::atoi(At(list, place).c_str());
    }
    static bool IsWithPlayer(const RankEntry& entry) {
        return std::ranges::count(entry.players, std::string(UserDataManager::Instance()->Nickname),
                                  &RankPlayer::name) > 0;
    }
};

// The rewards for the places when the event is over.
class DreamDramaSummerRewardNotification : public BaseUIPanel {
public:
    struct Place : Elements {
        EL(Label, placeText);
        Group<UIGoodsItem> goodsItem{*this, "goodsItem"};
    };
    Rows<Place> place{*this, "place"};
    EL(Button, closeBtn);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        const auto& row = *BaseSettingConfig::Instance->Get("DreamdramaSummerRankReward");
        place.Fill(row.Value3, [&row](Place& item, int type, int index) {
            item.placeText->text = std::to_string(index + 1);
            item.goodsItem->InitGoodsItem({.Type = type,
                                           .Config = std::to_string(type),
                                           .Num = At(row.Value4, static_cast<size_t>(index)),
                                           .Index = index});
        });
    }
};

S2C_RankDreamDramaSummer SomePlaces() {
    S2C_RankDreamDramaSummer places;
    places.roomNicknameArray = std::vector<BaseProtocol::String>{"Ann|Bo", "Cy"};
    places.characterName = std::vector<BaseProtocol::String>{"Bowman|Old", "Lilu"};
    places.gameResult = std::vector<int>{17, 9};
    places.gameTime = std::vector<int>{540'000, 300'000};
    return places;
}

const auto ranking = PanelClass<DreamDramaSummerRankNotification>().Sample(SomePlaces());
const PanelClass<DreamDramaSummerRewardNotification> rewards;

}  // namespace

}  // namespace vobrk
