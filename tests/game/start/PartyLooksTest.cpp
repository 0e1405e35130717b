#include "engine/view/parts/Animator.h"
#include "engine/view/parts/ParticleSystem.h"
#include "game/account/Send.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/Skins.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/view/characters/AnimatorClips.h"
#include "tests/game/start/PartyTest.h"

using namespace vobrk;

namespace {

// The game shows what the other player has chosen. Both dress alike: what the game writes into the room about
// its own looks is written for the other player, too.
struct PartyLooksTest : PartyTest {
    void DressBoth() {
        for (const std::string& uid : {first->uid, std::string(QuillonNetwork::player().UserId)}) {
            service->Step([&] {
                service->profiles.Change(uid, [](S2C_Login& profile) {
                    for (S2C_RoleData& role : profile.roleData) role.curSkin = role.role == "Old";
                });
            });
        }
        C2S_UsePet pet;
        pet.petId = "PetWolf";
        pet.iswear = true;
        first->Tell(pet);
        C2S_EquipEffect trail, out, ark;
        trail.curTrailEffectId = "PlayerTrailParticle_1";
        out.curOutEffectId = "1";
        for (const char* part : {"Hull_2", "Deck_2", "Figure_2", "Tentacle_2", "Torch_2", "Rail_2", "Star_2"})
            ark.curShipEffectId.push_back(part);
        for (const auto& request : {trail, out, ark}) Send(request);
        hand.Wait(0.5);
    }
    void FirstLooksTheSame() {
        const int own = QuillonNetwork::player().ID();
        RoomProperties looks;
        looks.Set(&RoomState::PlayerTrailEffectDic, 1, RoomState::Of(State().PlayerTrailEffectDic, own));
        looks.Set(&RoomState::PlayerOutEffectDic, 1, RoomState::Of(State().PlayerOutEffectDic, own));
        looks.Set(&RoomState::PlayerShipEffectDic, 1, RoomState::Of(State().PlayerShipEffectDic, own));
        Write(looks);
    }
    static const PropertyHolder* Other() {
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (holder->isPlayer() && holder->owner && holder->owner->id == 1) return holder;
        }
        return nullptr;
    }
    static bool HasTrail(const PropertyHolder& player) {
        for (auto* sparks : player.Owner()->GetComponentsInChildren<ParticleSystem>(true)) {
            if (sparks->Owner()->name.starts_with("PlayerTrailParticle_1")) return true;
        }
        return false;
    }
    static int Moving(const char* controller) {
        int count = 0;
        for (const Animator* animator : World::FindComponents<Animator>())
            count += animator->Controller() == Utils::LoadController(controller);
        return count;
    }
    static int Pets() {
        int count = 0;
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic)
            count += holder->propertyConfig() == "PetWolf";
        return count;
    }
};

TEST_F(PartyLooksTest, ShowsHowTheOtherOneLooks) {
    DressBoth();
    ShortenRun("LongMapFirst");
    ASSERT_NO_FATAL_FAILURE(Gather(0, "Room"));
    FirstLooksTheSame();
    EXPECT_TRUE(TogetherComes([] { return Moving("^^FrostTorch_Controller.controller") == 4; }, 3));
    hand.Look("party-ark");

    FirstDecides([] { State().SetScene("LongMapFirst", true); });
    ASSERT_TRUE(TogetherComes([] { return IsShown("等待队长做出选择"); })) << Ui::Dump();
    FirstDecides([] { State().EnterNode({1, 1, "ShortC", ""}, State().syncedDataSceneName); });
    ASSERT_TRUE(TogetherComes([] { return SceneName::current() == "ShortC" && Plays() && Other(); }));
    EXPECT_TRUE(TogetherComes([] { return Moving("^^NewShowOutEffect_1_Controller.controller") == 2; }, 2));
    EXPECT_TRUE(TogetherComes([] { return HasTrail(*Other()); }, 1));
    EXPECT_EQ(Other()->skinRow, SkinConfig::Instance->Get("Old1"));
    EXPECT_EQ(Pets(), 1);
}

}  // namespace
