#include "game/battle/damage/Health.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Weapons.h"
#include "game/core/LayerUtil.h"
#include "tests/game/start/PlayedRun.h"

using namespace vobrk;

namespace {

// Somebody who holds a phone: one thumb on the stick, the other on the buttons.
struct FingersTest : PlayedRun {
    void Hold(int64_t finger, std::string_view name) {
        Touch(finger, name);
        hand.Wait(0.02);
    }
    void Lift(int64_t finger) {
        PlayedRun::Lift(finger);
        hand.Wait(0.1);
    }
    void Steer(const LvVector2& way) {
        const LvVector2 tilt = way.normalized() * 60;
        Input::OnTouch(1, TouchPhase::Moved, stick + Vector2{tilt.x.AsFloat(), tilt.y.AsFloat()});
        hand.Wait(0.1);
    }
    // Straight there, and a few steps aside where something stands in the way.
    void WalkTo(const LvVector2& place) {
        stick = PlaceOf("rim");
        Hold(1, "rim");
        int aside = 0;
        EXPECT_TRUE(Comes([&] {
            const LvVector2 before = Hero().pos(), way = place - before;
            Steer(aside > 0 ? LvVector2(-way.y, way.x) : way);
            if ((Hero().pos() - before).LengthSquared() < FP::EN2) aside = 10;
            aside--;
            return Hero().isDisappear() || way.LengthSquared() < FP::Half;
        })) << place.ToString();
        Lift(1);
    }

    static const PropertyHolder* NearestFoe() {
        const PropertyHolder* nearest = nullptr;
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (holder->isDead() || !LayerUtil::GameObjectInLayerMask(holder->Owner(), Hero().AimLayerMask()))
                continue;
            auto way = [](const PropertyHolder& one) { return (one.pos() - Hero().pos()).LengthSquared(); };
            if (!nearest || way(*holder) < way(*nearest)) nearest = holder;
        }
        return nearest;
    }
    // Keeps its distance, shoots, and uses the skill whenever it can.
    void Fight() {
        stick = PlaceOf("rim");
        Hold(1, "rim");
        Hold(2, "btn1Obj");
        for (int i = 0; i < 2000 && !Gate(); i++) {
            const PropertyHolder* foe = NearestFoe();
            const LvVector2 way = foe ? foe->pos() - Hero().pos() : -Hero().pos();
            Steer(way.LengthSquared() < 16 ? -way + LvVector2(way.y, -way.x) : way);
            if (i % 40 == 0) {
                Hold(3, "btn3Obj");
                Lift(3);
            }
        }
        Lift(2);
        Lift(1);
    }

    Vector2 stick;
};

TEST_F(FingersTest, ClearARoomTakeARewardAndGoOn) {
    BeginWithFingers("Pond", "BloodMage");
    Hero().health->isInvincible = true;  // these thumbs are none of the best
    Fight();
    ASSERT_TRUE(Gate());
    WalkTo(Gate()->GetComponent<LvTransform2D>()->position());
    EXPECT_TRUE(Shows("点击查看"));
    hand.Wait(0.5);
    Press("cardItem(Clone)");
    Press("再次点击确认");
    EXPECT_TRUE(Arrives("Lanes"));
}

TEST_F(FingersTest, ChangeWeaponsOpenChestsAndBuy) {
    BeginWithFingers("Camp", "Old");
    MyLockvaneManager::EnterTick([] {
        Hero().SetMoney(500);
        Hero().equipmentManager->TryCreateAndPickUpWeapon("bow_001Weapon", true);
    });
    auto beside = [](const char* name) {
        return World::Find(name)->GetComponent<LvTransform2D>()->position() + LvVector2(0, -1);
    };
    auto weapon = [] { return Hero().equipmentManager->weaponRow()->WeaponName; };
    const std::string before = weapon();
    Press("btn7Obj");
    EXPECT_TRUE(Comes([&] { return weapon() != before; }));

    WalkTo(beside("Chest"));
    Press("btn7Obj");
    EXPECT_TRUE(Shows("药水"));

    WalkTo(LvVector2(FP(5) / 2, FP(-5) / 2));  // to Kate
    hand.Wait(1);
    for (int i = 0; i < 2; i++) {  // "potions", "this one"
        Press("newSelectObj1");
        hand.Wait(1.5);
    }
    EXPECT_LT(Hero().money(), 500);

    Press("settingBtn");
    EXPECT_TRUE(Comes([] { return MyLockvaneManager::play->IsSinglePlayerPause; }));
    Press("closeBtn");
    EXPECT_TRUE(Comes([] { return !MyLockvaneManager::play->IsSinglePlayerPause; }));
}

}  // namespace
