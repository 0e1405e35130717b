// Two players wander about while potions and cards change their looks and speed, pay a blood altar and wake
// crystals. One game is killed in the middle of that and comes back.
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/together/TogetherTest.h"

using namespace vobrk;

namespace {

// Walks to and fro, shoots now and then, uses the hero's skill and answers questions.
struct Wanderer : IInput {
    void Update() override {
        const int tick = LockvaneManager::Ticks();
        const uint32_t mood = static_cast<uint32_t>(tick / 12 * 7 + 1) * 2654435761u;
        moveInput =
            LvVector2(static_cast<int>(mood >> 8 & 7) - 3, static_cast<int>(mood >> 16 & 7) - 3).normalized();
        isButton[static_cast<int>(ButtonName::Button1)] = mood >> 24 & 1;
        if (tick % 40 == 0) PressButton(ButtonName::Button3);
        if (tick % 20 == 0) SetUISelectKey(tick / 20 % 2);
    }
    LvVector2 Direction1(const LvTransform2D&) const override { return moveInput; }
};

struct Shifter : Member {
    Shifter(int number, SharedParty& party, int port) : Member(number, party, port) {
        walksByHand = true;
        Log::AddHook([this](Log::Level, const std::string& line) {
            isCalledBack |= line.find("nobody gets there so soon") != line.npos;
        });
    }
    void LeadWorld(int second) override {
        Member::LeadWorld(second);
        TriggerManager::instance()->specialScene = Room() == 1 ? "CastleCamp" : "SnowSeal";
        const auto all = PropertyManager::Instance()->propertyDic;
        for (auto& [index, hero] : all) {
            if (!hero->isPlayer()) continue;
            if (Ticks() == 20) {
                for (const char* card : {"Frozen_IceRinkCard", "Thunder_SurgeCard", "Physics_ThickSolesCard"})
                    hero->equipmentManager->PickUpRewardCard(CardConfig::Instance->Get(card));
            }
            if (second >= 2 && second < 7 && Ticks() % 5 == 0) Lead(*hero);
            // When the next bottle comes, the troll has already changed back, but the giant hasn't.
            constexpr const char* bottles[] = {"TransformTrollBottle", "MechaBottle", "HasteBottle"};
            if (Ticks() % 100 == 40)
                hero->bottleManager->UseBottle(bottles[(second / 5 + index) % 3], 1, true);
        }
    }
    // Puts the hero in front of the altar or, without one, on a crystal.
    static void Lead(PropertyHolder& hero) {
        for (auto& [index, other] : PropertyManager::Instance()->propertyDic)
            if (other->propertyConfig() == "Altar")
                return BasePhysicsController::PutAt(hero, other->pos() + LvVector2(0, -1));
        for (const BaseTrigger* trigger : World::FindComponents<BaseTrigger>())
            if (trigger->triggerType == TriggerType::CreateWarpGate && !trigger->fastPhysicsItem->isDisable())
                return BasePhysicsController::PutAt(hero, trigger->lvTransform2D()->position());
    }
    void Decide() override {
        if (isCalledBack) throw std::runtime_error(playerName + " was as fast as it may be, and called back");
        if (Ticks() > 0 && !dynamic_cast<Wanderer*>(InputManager::Instance()))
            InputManager::SetInstance(std::make_unique<Wanderer>());
        Member::Decide();
    }
    bool isCalledBack = false;
};

struct ChangedHeroesTest : TogetherTest {
    std::unique_ptr<Member> Make(int number) override {
        return std::make_unique<Shifter>(number, party, network.Port());
    }
};

TEST_F(ChangedHeroesTest, AreTheSameForPlayersWhoComeBack) {
    const auto &host = members[SharedParty::Host], &guest = members[SharedParty::Invited];
    party.hurried = 2;
    party.hurry = "10000";
    ASSERT_TRUE(BeginFriends());
    ASSERT_TRUE(AllAreIn(3, 8));
    Kill(SharedParty::Invited);
    Begin(SharedParty::Invited, true);
    ASSERT_TRUE(Comes([&] { return guest.backAfter > 0; }));
    const int compared = party.compared;
    EXPECT_TRUE(Comes([&] { return party.compared > compared + 5; }));
    EXPECT_EQ(host.room, guest.room);
    party.isOver = true;
    EXPECT_TRUE(Comes([&] { return processes.empty(); }));
    EXPECT_EQ(party.differing, 0);
}

}  // namespace
