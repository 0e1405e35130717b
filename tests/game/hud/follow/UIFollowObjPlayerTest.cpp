#include "game/hud/follow/UIFollowObjPlayer.h"

#include "engine/view/Sprite.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"
#include "game/protocol/messages/FriendMessages.h"
#include "tests/game/hud/HudTest.h"

using namespace vobrk;
using Event = EventName::GameEvent;

namespace {

TEST_F(HudTest, MatesShowTheirNamesExceptDuringARescue) {
    PropertyHolder& mate = *Join(2, "Ann");
    EXPECT_TRUE(IsShown("Ann"));
    Tell(Event::OnBeginBeSaved, mate.index, LockvaneManager::Time(), FP(3));
    Frames(0.1);
    EXPECT_FALSE(IsShown("Ann"));  // the team's list says that she is offline as well
    Tell(Event::OnStopBeSaved, mate.index);
    Frames(0.1);
    EXPECT_TRUE(IsShown("Ann"));

    C2S_Chat line;
    line.id = mate.owner->id;
    line.content = "love/abcdefg";
    NetSystemManager::OnEvent(EventCode::ReceiveServerData, NetSystemManager::GetProtocolBytes(line), 0);
    EXPECT_EQ(UserDataManager::Instance()->loveChat[mate.Owner()->name], "abcde");
}

TEST_F(HudTest, TheStatesOfMatesDoNotCoverTheirNames) {
    PropertyHolder& mate = *Join(2, "Ann");
    BuffSkillConfigRow fire{};
    fire.UIStateSprite = {"BattleUI/school_Fire"};
    auto buff = MakeBuff(mate, fire, 2);
    Tell(Event::OnBuffSkillUIInit, mate.index, buff);
    Frames(0.1);
    const Widget *name = nullptr, *state = nullptr;
    for (const Widget* widget : World::FindComponents<Widget>()) {
        if (widget->Owner()->name == "nickNameText" && widget->text == "Ann") name = widget;
        if (widget->Owner()->name == "stateBar(Clone)") state = widget;
    }
    const float between = Ui::CenterOf(*state)->y - Ui::CenterOf(*name)->y;
    EXPECT_GE(between, (state->Size().y + name->style.size) / 2);
    buff->index = -1;
}

TEST_F(HudTest, EachCardShinesFromTheBeginning) {
    LoadRows<NewCardPackageConfig>({{{"ID", "Spark"}, {"Rarity", "1"}}});
    auto activate = [] {
        EventDispatcher::Instance().Dispatcher(Event::OnCardActive, std::string("Spark"));
        Frames(0.02);
        return World::Find("effectImage")->GetComponent<Widget>()->sprite;
    };
    const auto first = activate();
    Frames(1);
    EXPECT_NE(World::Find("effectImage")->GetComponent<Widget>()->sprite, first);
    EXPECT_EQ(activate(), first);
}

TEST_F(HudTest, AMergedCardShowsItsSign) {
    Tell(Event::OnSyntheticCard, hero->index, std::string("Fine_ToothCard"));
    Frames(0.1);
    std::vector<std::string> signs;
    for (const Widget* widget : World::FindComponents<Widget>())
        if (widget->Owner()->name == "cardImage") signs.push_back(widget->sprite ? widget->sprite->name : "");
    EXPECT_THAT(signs, testing::ElementsAre("found_dagger"));
}

}  // namespace
