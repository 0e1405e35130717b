#include "engine/sim/casts/FastPhysicsManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "engine/base/AsyncUpdate.h"
#include "tests/engine/Fixed.h"

namespace vobrk {

class FastPhysicsItem {
public:
    FastPhysicsItem(int id, LvVector2 center, FP size, int layer) : id(id) {
        rect->layer = layer;
        rect->size = {size, size};
        rect->position = center;
    }

    int id;
    FastPhysicsManager::Rect rect = FastPhysicsManager::NewRect(this);
};

}  // namespace vobrk

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<int> Ids(const std::vector<FastPhysicsItem*>& items) {
    std::vector<int> ids;
    for (const FastPhysicsItem* item : items) ids.push_back(item->id);
    return ids;
}

class FastPhysicsManagerTest : public testing::Test {
protected:
    void SetUp() override {
        FastPhysicsManager::Init();
        const int layers[] = {0x400, 0x100, 0x3300001};
        FastPhysicsManager::SetDynamicTreeDic(layers);
    }
    void TearDown() override { FastPhysicsManager::Destroy(); }

    std::unique_ptr<FastPhysicsItem> Add(int id, LvVector2 center, int layer = 8) {
        auto item = std::make_unique<FastPhysicsItem>(id, center, 1, layer);
        FastPhysicsManager::AddProxyInThread(*item->rect);
        return item;
    }
    void Tick() {
        FastPhysicsManager::WorkOutAnswers();
        FastPhysicsManager::GiveAnswers();
    }
    void Cast(LvVector2 center, int layerMask = -1) {
        FastPhysicsManager::BoxCastAllInThread(
            center, {1, 1}, [this](auto& items) { answers.push_back(Ids(items)); }, layerMask);
    }
    // At once, so it tells what lies in the trees now.
    std::vector<int> Look(LvVector2 center, int layerMask = -1) {
        return Ids(FastPhysicsManager::BoxCastAll(center, {1, 1}, layerMask));
    }

    std::vector<std::vector<int>> answers;
};

TEST_F(FastPhysicsManagerTest, ATicksCastsSeeItsChangesAndAreAnsweredInOrderBeforeTheNext) {
    const auto near = Add(1, {0, 0}), far = Add(2, {5, 0}), hidden = Add(3, {0, 0});
    FastPhysicsManager::SetIsDisableInThread(*hidden->rect, true);
    Cast({5, 0});
    FastPhysicsManager::BoxCastInThread(
        {0, 0}, {1, 1}, [](FastPhysicsItem*) { throw std::runtime_error("expected"); }, -1);
    Cast({0, 0});
    Cast({20, 0});
    FastPhysicsManager::BoxCastAllInThread(
        {0, 0}, {1, 1}, [](auto& items) { EXPECT_THAT(items, IsEmpty()); }, -1, true);
    EXPECT_THAT(answers, IsEmpty());
    Tick();
    EXPECT_THAT(answers, ElementsAre(ElementsAre(2), ElementsAre(1), IsEmpty()));

    near->rect->position = {10, 0};
    FastPhysicsManager::MoveProxyInThread(*near->rect, {10, 0});
    FastPhysicsManager::RemoveProxyInThread(*far->rect);
    EXPECT_THAT(Look({0, 0}), ElementsAre(1));
    Tick();
    EXPECT_THAT(Look({0, 0}), IsEmpty());
    EXPECT_THAT(Look({5, 0}), IsEmpty());
    EXPECT_THAT(Look({10, 0}), ElementsAre(1));
}

TEST_F(FastPhysicsManagerTest, LayersChooseTheTreesAndWithinThem) {
    const auto second = Add(2, {0, 0}, 10), first = Add(1, {0, 0}, 8), gold = Add(3, {0, 0}, 0),
               gate = Add(4, {0, 0}, 24);
    const auto nowhere = Add(5, {0, 0}, 30);  // logged: no tree takes it
    Tick();
    EXPECT_THAT(Look({0, 0}, 0x500), ElementsAre(1, 2));
    EXPECT_THAT(Look({0, 0}, 1 << 24), ElementsAre(4));
    EXPECT_EQ(FastPhysicsManager::BoxCast({0, 0}, {1, 1}, -1), first.get());
    EXPECT_EQ(FastPhysicsManager::BoxCast({9, 0}, {1, 1}, -1), nullptr);
}

TEST_F(FastPhysicsManagerTest, CorpsesAreFoundOnlyByCastsThatAskForThem) {
    const auto corpse = Add(1, {0, 0}), living = Add(2, {0, 0});
    corpse->rect->isCorpse = true;
    for (bool corpses : {true, false}) {
        FastPhysicsManager::BoxCastAllInThread(
            {0, 0}, {1, 1}, 0, [this](auto& items) { answers.push_back(Ids(items)); }, {-1, corpses});
    }
    Tick();
    EXPECT_THAT(answers, ElementsAre(testing::UnorderedElementsAre(1, 2), ElementsAre(2)));
}

TEST_F(FastPhysicsManagerTest, AnAnswerMayAskForMoreAndGetsItAtOnce) {
    const auto item = Add(1, {0, 0});
    int seen = 0;
    FastPhysicsManager::CircleCastInThread(
        {0, 0}, 1,
        [&](FastPhysicsItem* found) {
            EXPECT_EQ(found, item.get());
            FastPhysicsManager::RemoveProxyInThread(*item->rect);
            FastPhysicsManager::BoxCastInThread(
                {0, 0}, {1, 1}, [&](FastPhysicsItem* left) { seen += left ? 100 : 1; }, -1);
            EXPECT_THROW(FastPhysicsManager::CircleCastInThread({0, 0}, 1, {}, -1), std::logic_error);
            seen += 10;
        },
        -1);
    Tick();
    EXPECT_EQ(seen, 11);
}

TEST_F(FastPhysicsManagerTest, ItemsMayDieAtAnyMoment) {
    auto queued = Add(1, {0, 0});
    queued.reset();
    auto asked = Add(2, {0, 0}), answered = Add(3, {0, 0}), late = Add(4, {0, 0});
    Cast({0, 0});
    asked.reset();
    FastPhysicsManager::WorkOutAnswers();
    answered.reset();
    FastPhysicsManager::GiveAnswers();
    EXPECT_THAT(answers, ElementsAre(ElementsAre(4)));
    EXPECT_THAT(Look({0, 0}), ElementsAre(4));

    // An item that a tick adds, gone by the time its changes are carried out.
    auto brief = Add(5, {0, 0});
    {
        AnswerAtOnce atOnce;
        brief.reset();
    }
    Tick();
    EXPECT_THAT(Look({0, 0}), ElementsAre(4));

    // Items outlive the manager, and serve the next one.
    FastPhysicsManager::Destroy();
    SetUp();
    FastPhysicsManager::MoveProxyInThread(*late->rect, {1, 0});
    FastPhysicsManager::AddProxyInThread(*late->rect);
    FastPhysicsManager::AddProxyInThread(*late->rect);  // once is enough
    Tick();
    EXPECT_THAT(Look({0, 0}), ElementsAre(4));
    FastPhysicsManager::Destroy();
}

// A field of moving items, compared with a plain list of them.
TEST(FastPhysicsFieldTest, FindsWhatAListFinds) {
    FastPhysicsManager::Init();
    const int layers[] = {0x100, 0x400, 0xF000};
    FastPhysicsManager::SetDynamicTreeDic(layers);
    std::mt19937 random(5);
    const auto draw = [&](int from, int to) { return from + static_cast<int>(random() % (to - from)); };
    const auto place = [&] {
        const int x = draw(-20000, 20000), y = draw(-20000, 20000);
        return LvVector2(Milli(x), Milli(y));
    };

    std::vector<std::unique_ptr<FastPhysicsItem>> items;
    size_t met = 0;
    const int layerOf[] = {8, 10, 12, 13};
    for (int tick = 0; tick < 60; tick++) {
        for (int i = 0; i < 20; i++) {
            const LvVector2 center = place();
            const FP size = Milli(draw(100, 2000));
            items.push_back(std::make_unique<FastPhysicsItem>(tick * 100 + i, center, size, layerOf[i % 4]));
            FastPhysicsManager::AddProxyInThread(*items.back()->rect);
        }
        for (auto& item : items) {
            const int x = draw(-300, 300), y = draw(-300, 300);
            item->rect->position += {Milli(x), Milli(y)};
            FastPhysicsManager::MoveProxyInThread(*item->rect, {Milli(x), Milli(y)});
        }
        for (int i = 0; i < 10; i++) std::swap(items[draw(0, items.size())], items.back()), items.pop_back();

        for (int i = 0; i < 50; i++) {
            const LvVector2 center = place();
            const LvVector2 size(Milli(draw(100, 5000)), 2);
            const int mask = i % 2 ? -1 : 0x1100;
            FastPhysicsManager::BoxCastAllInThread(
                center, size,
                [&, center, size, mask](auto& found) {
                    std::vector<int> ids = Ids(found), expected;
                    met += ids.size();
                    for (auto& item : items) {
                        const bool meets = AABB::TestOverlap(item->rect->aabb, AABB(center, size.x, size.y));
                        if (meets && (mask >> item->rect->layer & 1)) expected.push_back(item->id);
                    }
                    EXPECT_THAT(ids, testing::UnorderedElementsAreArray(expected));
                },
                mask);
        }
        FastPhysicsManager::WorkOutAnswers();
        FastPhysicsManager::GiveAnswers();
    }
    items.clear();
    FastPhysicsManager::Destroy();
    EXPECT_GT(met, 500u);
}

}  // namespace
