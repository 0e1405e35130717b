#include "game/account/UserDataManager.h"
#include "game/battle/control/LocalPredictionComponent.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

struct PetsTest : PlayedGame {
    static const PropertyHolder* Find(const std::string& row) {
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (!holder->isDead() && holder->propertyConfig() == row) return holder;
        }
        return nullptr;
    }
    static void GoTo(const LvVector2& place) {
        MyLockvaneManager::EnterTick([place] {
            PropertyHolder& hero = *PropertyManager::Instance()->localPlayer;
            hero.lvTransform2D()->SetPosition(place);
            if (hero.predictionComponent) hero.predictionComponent->SetPosition(place);
        });
    }
};

TEST_F(PetsTest, OneWalksAlongAndTheOthersStayWithTheirTamer) {
    service->isEverythingOpen = true;
    ASSERT_TRUE(EntersTown());
    hand.Wait(2);
    const PropertyHolder* tamer = Find("NPCPet");
    ASSERT_TRUE(tamer);
    EXPECT_TRUE(Find("PetWolfNpcCharacter"));
    EXPECT_FALSE(Find("PetWolf"));
    GoTo(tamer->pos() + LvVector2(0, -1));
    EXPECT_TRUE(Comes([&] { return IsShown("看看守护兽"); }, 8));
    hand.Look("town-tamer");
    Press("看看守护兽");
    EXPECT_TRUE(Shows("随我出战"));
    Press("随我出战");
    hand.Wait(0.5);
    Press("CloseBtn");
    EXPECT_TRUE(Comes([] { return Find("PetWolf"); }, 5));
    EXPECT_FALSE(Find("PetWolfNpcCharacter"));
    EXPECT_TRUE(Find("PetDrakeNpcCharacter"));
    hand.Wait(2);
    hand.Look("town-pet");
    const PropertyHolder &pet = *Find("PetWolf"), &hero = *PropertyManager::Instance()->localPlayer;
    EXPECT_LT((pet.pos() - hero.pos()).magnitude(), FP(4));
}

}  // namespace
