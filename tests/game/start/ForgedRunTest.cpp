#include <algorithm>
#include <csignal>

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/config/tables/Weapons.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "tests/game/start/SettledRun.h"

using namespace vobrk;

namespace {

constexpr const char *sniper = "sniper_005_plusWeapon", *healing = "AddBloodBottle2";

struct ForgedRunTest : SettledRunTest {
    void SetUp() override {}  // two games, one after the other

    void Forge(const char* id) {
        C2S_Forging request;
        request.ForgingItemId = id;
        request.ForgingItemNum = 1;
        Send(request);
        hand.Wait(0.5);
    }
    void ForgeAndBegin() {
        SettledRunTest::SetUp();
        service->Step([&] {
            for (int material : {2311, 2312, 2314, 2501, 2509}) service->accounts.Credit(uid, material, 20);
        });
        Forge(sniper);
        Forge(healing);
        BeginInARoom();
    }
    [[noreturn]] void PlayUntilKilled(const char* files) {
        std::filesystem::remove(folder.path);
        folder.path = files;
        ForgeAndBegin();
        if (!HasFailure() && Carried() == 1) std::raise(SIGKILL);
        std::_Exit(1);
    }

    // How many of the weapon the hero has.
    static int Carried() {
        const PropertyHolder* hero = PropertyManager::LocalPlayer();
        return static_cast<int>(
            std::ranges::count_if(World::FindComponents<BaseWeapon>(), [&](const BaseWeapon* weapon) {
                return weapon->holder() == hero && weapon->weaponRow == WeaponConfig::Instance->Get(sniper);
            }));
    }
    void ExpectNothingForged() {
        const S2C_Login kept = service->profiles.Of(uid);
        EXPECT_EQ(kept.weaponSerialize, "1^");
        EXPECT_TRUE(kept.potionSerialize.empty());
        EXPECT_EQ(UserDataManager::Instance()->weaponSerialize, "1^");
        EXPECT_TRUE(UserDataManager::Instance()->forgingBottleList.empty());
        EXPECT_EQ(Carried(), 0);
    }
};

TEST_F(ForgedRunTest, HasItsWeaponOnceAlsoAfterAKill) {
    constexpr const char* files = "VOBRK_FORGED_RUN";  // of the game that is killed
    setenv(files, folder.path.c_str(), false);
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(PlayUntilKilled(std::getenv(files)), testing::KilledBySignal(SIGKILL), "");

    SettledRunTest::SetUp();
    Resume("Pond");
    hand.Wait(2);
    hand.Look("forged-resumed");
    EXPECT_EQ(Carried(), 1);
    EXPECT_TRUE(service->profiles.Of(uid).potionSerialize.empty()) << "the run has taken it along";
    Die();
    GoHome();
    ASSERT_TRUE(Comes(TheTownLives, 15));
    hand.Wait(1);
    hand.Look("forged-home");
    ExpectNothingForged();
    StartAgain();
    ExpectNothingForged();
}

}  // namespace
