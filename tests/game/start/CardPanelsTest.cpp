#include "engine/view/Input.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/ReplayRecord.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/start/LoneRun.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

// What players see of their cards and their hero during a run.
struct CardPanelsTest : PlayedGame {
    ~CardPanelsTest() override { ReplayRecord::ClearRecordFlag(); }

    static PropertyHolder& Hero() { return *PropertyManager::Instance()->localPlayer; }
    static EquipmentManager& Pack() { return *Hero().equipmentManager; }
    void Begin(const std::string& room) {
        SceneLoader::On().beforeLoad.Add(
            Listener<>([] { RoomCustomDataManager::Instance()->randomSeed = 1; }));
        LoneRun{.room = room, .hero = "BloodMage"}.Begin();
        EXPECT_TRUE(Arrives(room));
        hand.Wait(2);  // until the hero has appeared
    }

    static const CardConfigRow* Card(const char* id) { return CardConfig::Instance->Get(id); }
    static std::vector<std::string> Found() {
        std::vector<std::string> ids;
        for (auto& card : Pack().pickUpCardList) ids.push_back(card->row->ID);
        return ids;
    }
    static Widget& Icon(std::string_view name) {
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->sprite && widget->sprite->name == name) return *widget;
        }
        throw std::runtime_error(std::string(name) + " isn't shown");
    }
    static Vector2 PlaceOf(std::string_view icon) { return *Ui::CenterOf(Icon(icon)); }
};

TEST_F(CardPanelsTest, TheBagLetsGoOfWhatIsDraggedOutOfIt) {
    Begin("Camp");
    MyLockvaneManager::EnterTick([] {
        Pack().PickUpRewardCard(Card("Light_HolyShieldCard"));
        for (const char* id : {"Frozen_IceGodCard", "Thunder_GeneralCrabBannerCard", "Dark_BloodPactCard"})
            Pack().PickUpPickUpCard(Card(id), false);
    });
    UIPanelManager::ShowPanel("NewBackPackNotification", &Hero());
    hand.Wait(0.5);
    hand.Look("bag");
    Press(Icon("ice_bolt"));
    EXPECT_TRUE(Shows("每5秒冰锥刺向最近的三个敌人"));
    hand.Wait(0.5);
    hand.Look("bag-card");

    // Inside it goes back to its place, and what is locked doesn't move at all.
    const Vector2 card = PlaceOf("chain"), outside{1200, 300};
    hand.Drag(card, card + Vector2{0, -100});
    hand.Drag(PlaceOf("shield"), outside);
    hand.Wait(0.5);
    EXPECT_EQ(std::ssize(Found()), 3);

    Input::OnTouch(1, TouchPhase::Began, card);
    hand.Wait(0.1);
    for (const Vector2& place : {card + Vector2{100, 0}, outside}) {
        Input::OnTouch(1, TouchPhase::Moved, place);
        hand.Wait(0.1);
    }
    hand.Look("bag-throw");
    Input::OnTouch(1, TouchPhase::Ended, outside);
    EXPECT_TRUE(Comes([] { return Found().size() == 2; }));
    EXPECT_THAT(Found(), ElementsAre("Frozen_IceGodCard", "Dark_BloodPactCard"));
    EXPECT_TRUE(Shows("countText \"2/6\""));
}

}  // namespace
