#include "game/hud/follow/UIFollowObj.h"

#include "game/account/UserDataManager.h"
#include "game/battle/entity/FollowPlayerHolder.h"
#include "game/battle/rules/CampManager.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Event = EventName::GameEvent;

namespace {

struct UIFollowObjTest : HudTest {
    UIFollowObjTest() : foe(*Spawn("Foe")) {
        PlayFor(1);
        before = Texts();
    }

    // What has come since then.
    std::vector<std::string> New() const {
        std::vector<std::string> texts = Texts();
        for (const std::string& old : before) {
            if (auto known = std::ranges::find(texts, old); known != texts.end()) texts.erase(known);
        }
        return texts;
    }
    void Hit(int damage, bool isCritical = false) {
        Tell(Event::OnBeHurt, foe.index, damage, isCritical, hero);
    }

    PropertyHolder& foe;
    std::vector<std::string> before;
};

TEST_F(UIFollowObjTest, NumbersFlyAFewAtATime) {
    Hit(5);
    Hit(CharacterHealth::Dodged);
    Hit(1234, true);
    Tell(Event::OnAddBlood, foe.index, 56);
    Frames(0.1);
    EXPECT_THAT(New(), UnorderedElementsAre("5", "MISS", "+1234", "56"));
    Frames(1.5);
    EXPECT_THAT(New(), IsEmpty());
    for (int i = 0; i < 7; i++) Hit(1);
    Frames(0.1);
    EXPECT_EQ(New().size(), 6);

    EventDispatcher::Instance().Dispatcher(Event::OnCharacterDestroy, foe.index);
    Frames(0.1);
    EXPECT_THAT(New(), IsEmpty());
}

TEST_F(UIFollowObjTest, NumbersOfOneBlowDontCoverEachOther) {
    for (int damage : {17, 1234, 17, 5}) Hit(damage, damage == 1234);
    Frames(0.02);
    std::vector<const Widget*> numbers;
    for (const Widget* label : World::FindComponents<Widget>())
        if (label->Owner()->Parent() && label->Owner()->Parent()->name == "Numbers") numbers.push_back(label);
    ASSERT_EQ(numbers.size(), 4u);
    for (const Widget* one : numbers) {
        for (const Widget* other : numbers) {
            const Vector2 apart = one->anchoredPosition - other->anchoredPosition;
            const bool isBeside = std::abs(apart.x) > (one->PreferredWidth() + other->PreferredWidth()) / 2;
            EXPECT_TRUE(one == other || isBeside || std::abs(apart.y) > 20)
                << one->text << " " << other->text;
        }
    }
}

TEST_F(UIFollowObjTest, BuffsWithOneIconShareABar) {
    BuffSkillConfigRow fire, ice;
    fire.UIStateSprite = {"BattleUI/school_Fire", "BattleUI/bar_health"};
    ice.UIStateSprite = {"BattleUI/school_Frozen", "BattleUI/bar_energy"};
    auto first = MakeBuff(foe, fire, 2), second = MakeBuff(foe, fire, 3), third = MakeBuff(foe, ice, 4);
    for (auto& buff : {first, second, third}) Tell(Event::OnBuffSkillUIInit, foe.index, buff);
    Frames(0.1);
    EXPECT_THAT(New(), ElementsAre("2", "1"));
    first->index = -1;
    Frames(0.1);
    EXPECT_THAT(New(), ElementsAre("1", "1"));

    UserDataManager::Instance()->BuffAboveDisplay = 2;  // not over foes
    Frames(0.1);
    EXPECT_THAT(New(), IsEmpty());
    UserDataManager::Instance()->BuffAboveDisplay = 0;
    second->index = third->index = -1;
    Frames(0.1);
    EXPECT_THAT(New(), IsEmpty());
}

TEST_F(UIFollowObjTest, SpeechGivesWayToForceOnly) {
    auto speak = [this](const char* text, bool isForced) {
        Tell(Event::OnSpeak, foe.index, std::string(text), isForced);
        Frames(0.1);
        return New();
    };
    EXPECT_THAT(speak("one", false), ElementsAre("one"));
    EXPECT_THAT(speak("two", false), ElementsAre("one"));
    EXPECT_THAT(speak("three", true), ElementsAre("three"));
    Tell(Event::OnForceHideSpeak, foe.index, true);
    EXPECT_THAT(speak("four", true), IsEmpty());
    Tell(Event::OnForceHideSpeak, foe.index, false);
    EXPECT_THAT(speak("five", false), ElementsAre("five"));
    Frames(4);
    EXPECT_THAT(New(), IsEmpty());

    Tell(Event::OnNewTalkBegin, foe.index);
    Frames(5);
    EXPECT_THAT(New(), ElementsAre(".."));
    Tell(Event::OnNewTalkEnd, foe.index);
    Frames(1);
    EXPECT_THAT(New(), IsEmpty());
    EXPECT_THAT(speak("six", false), ElementsAre("six"));
}

TEST_F(UIFollowObjTest, APlayerWhoComesBackReadsNothingThatWasSaidLongAgo) {
    MyLockvaneManager::SetReconnectState(true);
    Tell(Event::OnSpeak, foe.index, std::string("one"), true);
    MyLockvaneManager::SetReconnectState(false);
    Frames(0.1);
    EXPECT_THAT(New(), IsEmpty());
}

TEST_F(HudTest, NothingHangsOverAnEntityThatHasNotAppearedYet) {
    auto isShown = [] {
        Frames(0.05);
        const auto follows = World::FindComponents<UIFollowObj>();
        return follows.back()->GetComponent<Widget>()->alpha > 0;
    };
    InTick([] {
        auto* foe = GameResourceManager::LoadSyncAndSyncInstantiate("^^Foe.prefab", {}, 0);
        CampManager::SetSelfCamp(foe, static_cast<int>(CampName::Camp_2));
    });
    EXPECT_FALSE(isShown());
    PlayFor(1);
    EXPECT_TRUE(isShown());
}

TEST_F(HudTest, WhatHangsOverAnEntityRisesAsItGrows) {
    AddTemplate("Giant",
                R"({"parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D", "FastPhysicsItem",
        "BaseStateManager", "CharacterHealth", "PropertyHolder"], "data": [["PropertyConfig", "Foe"]],
        "view": ["SpriteHeightSystem", "AnimatorCharacterRenderController"], "kids": [{"n": "ShadowOffset"},
        {"n": "Render", "kids": [{"n": "Sprite", "view": [["SpriteRenderer", {"sprite": "Signs/heart"}]]}]}]})");
    PropertyHolder* foe = Spawn("Giant");
    PlayFor(1);
    auto height = [] {
        Frames(0.1);
        for (auto* follow : World::FindComponents<UIFollowObj>()) {
            if (follow->Owner()->name.starts_with("PlayerFollowPlayer")) continue;
            return follow->Owner()->Position().y;
        }
        throw std::runtime_error("nothing hangs there");
    };
    const float before = height();
    InTick([&] {
        foe->addScaleMul = FP::Half;
        foe->RefreshScale(false);
    });
    EXPECT_GT(height(), before + 1);
}

TEST_F(HudTest, WhatHangsOverAHeroRisesAboveTheirMecha) {
    AddTemplate("Mecha",
                R"({"parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D", "FastPhysicsItem",
        "BaseStateManager", "CharacterHealth", ["FollowPlayerHolder", {"armourType": 1}], "PropertyHolder"],
        "data": [["PropertyConfig", "Foe"]],
        "kids": [{"n": "Head", "at": [0, 3000], "view": [["SpriteRenderer", {"sprite": "Signs/heart"}]]}]})");
    auto height = [] {
        Frames(0.1);
        for (auto* follow : World::FindComponents<UIFollowObj>())
            if (follow->Owner()->name.starts_with("PlayerFollowPlayer")) return follow->Owner()->Position().y;
        throw std::runtime_error("nothing hangs there");
    };
    const float before = height();
    SceneObject* mecha = Spawn("Mecha")->Owner();
    PropertyHolderCloneData data;
    data.holder = hero;
    InTick([&] {
        InitCloneObjs(mecha, data);
        mecha->SetActive(false);  // its rider lies dead
    });
    height();
    InTick([&] { mecha->SetActive(true); });
    EXPECT_GT(height(), before + 1);
    mecha->GetComponent<FollowPlayerHolder>()->followHolder = nullptr;  // stepped out of
    EXPECT_FLOAT_EQ(height(), before);
}

}  // namespace
