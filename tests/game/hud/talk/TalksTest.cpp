#include "game/battle/Talk.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;
using Event = EventName::GameEvent;

namespace {

struct Talker : ITalker {
    INpcTalker* other = nullptr;
    bool isEnterTalk() const override { return true; }
    INpcTalker* npcTalker() const override { return other; }
    bool IsTalk(FastPhysicsItem*) const override { return false; }
    void Talk(FastPhysicsItem*) override {}
    void AutoTalk(FastPhysicsItem*) override {}
    void EndAutoTalk() override {}
    void SetTalkSelect(int select) override { answers.push_back(select); }
    void SetOtherMessage(const std::string&) override {}
    std::vector<int> answers;
};
struct Npc : INpcTalker {
    PropertyHolder* holder = nullptr;
    bool isTalking() const override { return true; }
    PropertyHolder* Holder() const override { return holder; }
    void SetTalkTree(const std::string&) override {}
};

struct TalksTest : HudTest {
    TalksTest() {
        npc.holder = Spawn("Foe");
        talker.other = &npc;
        hero->talkController = &talker;
    }
    ~TalksTest() override { hero->talkController = nullptr; }

    void Say(const char* text) {
        EventDispatcher::Instance().Dispatcher(Event::OnNewNPCTalk, hero, static_cast<INpcTalker*>(&npc),
                                               std::string(text));
    }
    void Ask(const SelectItemData& answers) {
        EventDispatcher::Instance().Dispatcher(Event::OnNewPlayerTalk, hero, answers);
    }
    void AskInBox(const std::vector<std::string>& texts, const std::vector<bool>& grey = {}) {
        EventDispatcher::Instance().Dispatcher(Event::OnPlayerTalk, hero, texts, grey);
        Frames(0.5);
    }
    static Widget& Find(const std::string& text) {
        for (auto* widget : World::FindComponents<Widget>()) {
            if (widget->text == text) return *widget;
        }
        throw std::runtime_error("nothing says " + text);
    }

    Talker talker;
    Npc npc;
    Hand hand;
};

TEST_F(TalksTest, AnswersStandOverThePersonWhoAsksAndShowTheirCosts) {
    Say("hello");
    Frames(1.2);
    EXPECT_TRUE(IsShown("hello"));
    Ask({{"buy", "leave"}, {0, 2}, {40}, {}, {{10, -200}}});
    Frames(0.1);
    for (const char* text : {"buy", "leave", "40", "-10", "+20%"}) EXPECT_TRUE(IsShown(text)) << text;

    EventDispatcher::Instance().Dispatcher(Event::OnNewSelect, 0);
    Ask({{"more"}, {}, {}, {}, {}});
    Frames(0.2);
    EXPECT_FALSE(IsShown("more"));  // the choice is still seen
    Frames(0.5);
    EXPECT_TRUE(IsShown("more"));
    EXPECT_FALSE(IsShown("leave"));

    Say("bye");
    Tell(Event::OnNewTalkEnd, hero->index);
    Frames(2);
    EXPECT_FALSE(IsShown("more"));
    EXPECT_TRUE(IsShown("bye"));
    Frames(1.5);
    EXPECT_FALSE(IsShown("bye"));
}

struct Buttons : IInput {
    using IInput::IsNewSelect;
};
TEST_F(TalksTest, WhatWasAnsweredInTheMissedTicksIsNotAskedAgain) {
    auto device = std::make_unique<Buttons>();
    Buttons& buttons = *device;
    InputManager::SetInstance(std::move(device));
    for (const char* answer : {"buy", "sell"}) {
        Ask({{answer, "leave"}, {}, {}, {}, {}});
        EventDispatcher::Instance().Dispatcher(Event::OnNewSelect, 0);
    }
    Frames(1);
    EXPECT_FALSE(IsShown("leave"));
    EXPECT_FALSE(buttons.IsNewSelect(1, true));  // it doesn't strike either
    EXPECT_EQ(buttons.UISelectTickKey(), 0);
}

TEST_F(TalksTest, ALineIsTappedToItsEndAndThenAway) {
    AskInBox({"a rather long line that takes its time to be typed"});
    const Widget& line = *World::Find("messageTextBtn")->GetComponent<Widget>();
    hand.Press(line);
    EXPECT_TRUE(IsShown("a rather long line that takes its time to be typed"));
    EXPECT_TRUE(talker.answers.empty());
    hand.Press(line);
    hand.Press(line);
    PlayFor(1);
    EXPECT_THAT(talker.answers, testing::ElementsAre(0));
}

TEST_F(TalksTest, OneThingIsChosenUnlessItIsGrey) {
    AskInBox({"one", "two", "three"}, {false, true, false});
    hand.Press(Find("two"));
    hand.Press(Find("three"));
    hand.Press(Find("one"));
    PlayFor(2);
    EXPECT_THAT(talker.answers, testing::ElementsAre(2));
    Tell(Event::OnTalkEnd, hero->index);
    Frames(0.1);
    EXPECT_FALSE(IsShown("three"));
}

TEST_F(TalksTest, ATalkThatIsCutShortShowsTheControlsAgainAndSendsNoAnswer) {
    SceneObject* controls = UIPanelManager::GetPanel("UIMobileControl")->Owner();
    const SceneObject& area = *controls->Find("area");
    for (bool isMenu : {false, true}) {
        EventDispatcher::Instance().Dispatcher(Event::OnChangeUIMode, isMenu);
        AskInBox({"one", "two"});
        EXPECT_FALSE(area.IsActive());
        EventDispatcher::Instance().Dispatcher(Event::OnLockWeapon, !isMenu);
        hand.Press(Find("two"));
        Tell(Event::OnTalkEnd, hero->index);  // cut short
        PlayFor(2);
        EXPECT_EQ(area.IsActive(), !isMenu);
        EXPECT_EQ(World::Find("lockWeaponIcon") != nullptr, !isMenu);  // what has changed meanwhile
    }
    EXPECT_TRUE(talker.answers.empty());
}

}  // namespace
