/*
 * Tests layer masks, layer changes on object trees, and the rules by which an attacker's target
 * kind accepts an object. The target test combines three things: a mask provider that makes Camp_2
 * hostile and Camp_1 friendly, entities that may follow one another, and a global lookup from
 * index to entity. It tries a range of kinds on each object and compares the accepted ones as a
 * string of digits.
 */
#include "game/core/LayerUtil.h"

#include <gtest/gtest.h>

#include "engine/base/LvVector2.h"
#include "engine/world/World.h"

using namespace vobrk;

namespace {

struct Entity : ITargetHolder {
    Entity(int index, int follows) : index(index), follows(follows) {}
    int Index() const override { return index; }
    int FollowTargetIndex() const override { return follows; }
    bool CanBeTarget() const override { return true; }
    LvVector2 Position() const override { return {}; }
    int index, follows;
};

struct Masks : IAttackLayerMask {
    int AttackLayerMask() const override { return LayerUtil::GetLayerMask({LayerName::Camp_2}); }
    int AimLayerMask() const override { return 0; }
    int FriendAttackLayerMask() const override { return 0; }
    int FriendFindLayerMask() const override { return LayerUtil::GetLayerMask({LayerName::Camp_1}); }
    bool IsTarget(int, const SceneObject*, const ITargetHolder*, int) const override { return false; }
};

}  // namespace

TEST(LayerUtilTest, BuildsMasksAndSetsLayers) {
    // 768 is 256 + 512, so these two layers occupy bits 8 and 9.
    EXPECT_EQ(LayerUtil::GetLayerMask({LayerName::Camp_1, LayerName::Bullet}), 768);
    // -2 has every bit set except bit 0, the one of Default.
    EXPECT_EQ(LayerUtil::GetLayerMaskWithout({LayerName::Default}), -2);
    EXPECT_EQ(LayerUtil::OtherTriggerLayerMask, 134217728);

    SceneObject* parent = World::Create("parent");
    SceneObject* child = World::Create("child", parent);
    // An inactive child shows what the last argument does: with false it keeps its layer, with
    // true it is changed too.
    child->SetActive(false);
    LayerUtil::SetLayer(parent, LayerName::SpriteLight, false);
    EXPECT_EQ(LayerUtil::GetLayerName(child), LayerName::Default);
    LayerUtil::SetLayer(parent, LayerName::SpriteLight, true);
    EXPECT_EQ(LayerUtil::GetLayerName(child), LayerName::SpriteLight);
    // INT32_MIN has nothing but bit 31 set, so the sign bit must count as an ordinary layer.
    EXPECT_TRUE(LayerUtil::GameObjectInLayerMask(child, INT32_MIN));
    World::DestroyNow(parent);
}

TEST(LayerUtilTest, EachTargetKindMeansItsOwnObjects) {
    SceneObject self("self"), friendly("friend"), enemy("enemy");
    self.layer = static_cast<int>(LayerName::Camp_3);  // not even a friend of itself
    friendly.layer = static_cast<int>(LayerName::Camp_1);
    enemy.layer = static_cast<int>(LayerName::Camp_2);

    // Static, because the lookup below captures nothing and can still refer to it. The attacker
    // has index 5 and follows 1.
    static const Entity attacker{5, 1};
    ITargetHolder::Find = [](int index) -> const ITargetHolder* { return index == 5 ? &attacker : nullptr; };
    // Index first, then the index followed: master is the one the attacker follows, mine follows
    // the attacker, and others follows somebody else.
    const Entity loner{0, 0}, master{1, 0}, mine{7, 5}, others{8, 6};
    struct {
        const SceneObject& object;
        const ITargetHolder* holder;
        std::string kinds;  // that mean it
    } cases[] = {
        {self, &attacker, "134"},   {friendly, nullptr, "234"},  {friendly, &master, "2348"},
        {friendly, &mine, "23467"}, {friendly, &others, "2347"}, {enemy, &loner, "04"},
        {enemy, &others, "045"},    {enemy, &mine, "0456"},
    };
    for (auto& one : cases) {
        std::string kinds;
        // Starts below and ends above the kinds in the table, so -1 and 9 must match nothing.
        for (int kind = -1; kind <= 9; kind++) {
            if (LayerUtil::IsTarget(Masks(), &self, kind, &one.object, one.holder, 5))
                kinds += std::to_string(kind);
        }
        EXPECT_EQ(kinds, one.kinds) << one.object.name;
    }
    // Index 0 stands for no entity. The loner's follow index is 0 as well, yet that equality must
    // not make it a follower.
    EXPECT_FALSE(LayerUtil::IsTarget(Masks(), &self, 6, &friendly, &loner, 0));
    EXPECT_FALSE(LayerUtil::IsTarget(Masks(), &self, 8, &friendly, &master, 0));
    // The lookup is global, so it is put back to finding nobody for later tests.
    ITargetHolder::Find = [](int) -> const ITargetHolder* { return nullptr; };
}
