/*
 * Checks what becomes of references, kept state and registered kinds when objects or lifetimes
 * end. Thing is an Object with a second base, so a Ref can be tried through an interface that is
 * no Object itself. Counter stands for state tied to a lifetime, and the skills for classes made
 * by name.
 */
#include <gtest/gtest.h>

#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/base/Ref.h"

using namespace vobrk;

namespace {

struct Named {
    virtual ~Named() = default;
};
struct Thing : Object, Named {
    using Object::Die;
};

TEST(RefTest, ReadsAsNoneOnceTheObjectIsDead) {
    auto thing = std::make_unique<Thing>();
    Ref<Thing> ref = thing.get();
    Ref<Named> asInterface = static_cast<Named*>(thing.get());
    EXPECT_TRUE(ref && asInterface);

    thing->Die();  // the memory is still there
    EXPECT_FALSE(ref || asInterface);
    EXPECT_TRUE(ref == nullptr);
    EXPECT_THROW(ref->Life(), std::runtime_error);

    Thing next;  // takes the same place in the table
    // The old reference must not come alive again as the new object.
    EXPECT_FALSE(ref);
}

TEST(RefTest, LifeRefEndsWhenAPooledObjectIsGivenBack) {
    Thing thing;
    Ref<Thing> ref = &thing;
    LifeRef<Thing> life = &thing;
    // EndLife ends one use of the object but not the object: Ref stays valid, the earlier LifeRef
    // does not, and a LifeRef made afterwards belongs to the next life.
    thing.EndLife();
    EXPECT_TRUE(ref);
    EXPECT_FALSE(life);
    EXPECT_TRUE(LifeRef<Thing>(&thing));
}

struct Counter {
    int value = 0;
};
Kept<Counter> perLogin{Lifetime::Login};
Kept<Counter> perScene{Lifetime::Scene};

TEST(KeptTest, StateIsNewAfterItsLifetimeAndThoseAroundIt) {
    perScene->value = perLogin->value = 1;
    KeptBase::End(Lifetime::Scene);
    EXPECT_EQ(perScene->value, 0);
    EXPECT_EQ(perLogin->value, 1);
    perScene->value = 1;
    // Ending the process also ends the lifetimes within it, whereas ending the scene left the
    // login state alone.
    KeptBase::End(Lifetime::Process);
    EXPECT_EQ(perScene->value + perLogin->value, 0);
}

struct Skill {
    virtual ~Skill() = default;
};
struct MoveSkill : Skill {};
struct FallSkill : Skill {};
// Constructing these constants registers the classes, so they must exist before Make or All is
// used.
const Kinds<Skill>::Of<MoveSkill> move;
const Kinds<Skill>::Of<FallSkill> fall;

TEST(KindsTest, MakesByNameAndListsByName) {
    EXPECT_TRUE(dynamic_cast<MoveSkill*>(Kinds<Skill>::Make("MoveSkill").get()));
    EXPECT_THROW(Kinds<Skill>::Make("JumpSkill"), std::runtime_error);
    ASSERT_EQ(Kinds<Skill>::All().size(), 2u);
    // Sorted by name: FallSkill comes first although it is declared second.
    EXPECT_EQ(Kinds<Skill>::All()[0].name, "FallSkill");
}

}  // namespace
