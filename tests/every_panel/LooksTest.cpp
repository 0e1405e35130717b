#include "game/account/Send.h"
#include "game/account/money/Rewards.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Effects.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int crystals = 4;

struct LooksTest : ServedTest {
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    S2C_Login Account() { return service.profiles.Of(Uid()); }
    void GiveLook(GoodsType type, const std::string& id) {
        Give(static_cast<int>(type), 1, id);
        Utils::AddOutsideType(static_cast<int>(type), id, 1);
    }
    // A visible element with this name.
    Widget& Shown(std::string_view name, int which = 0) {
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->Owner()->name == name && Ui::CenterOf(*widget) && which-- == 0) return *widget;
        }
        throw std::runtime_error("none is shown: " + std::string(name));
    }
    bool IsShown(std::string_view name) {
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->Owner()->name == name && Ui::CenterOf(*widget)) return true;
        }
        return false;
    }
    void OpenEffects(int page) {
        UIPanelManager::ShowPanel("NewArkEffectNotification", std::shared_ptr<MyRoleData>(), page);
        hand.Wait(1.2);
    }
    void OpenProfile(int page) {
        UIPanelManager::ShowPanel("NewHeadIconInfoNotification", page);
        hand.Wait(0.6);
    }
};

TEST_F(LooksTest, AnArkIsPutTogetherFromAllArks) {
    GiveLook(GoodsType::ShipEffect, "Hull_2");
    OpenEffects(0);
    hand.Look("ark");
    Press(Shown("shipItem(Clone)", 1));
    Press(Shown("previewBtn"));
    hand.Look("ark-tried");
    Press(Shown("nextBtn"));
    Press(Shown("DecorateItem2"));
    Press(Shown("previewBtn"));
    hand.Look("ark-second-page");
    Press(Shown("previewEquipBtn"));
    EXPECT_THAT(user->CurShipEffect,
                ElementsAre("Hull_2", "Deck_1", "Figure_1", "Tentacle_1", "Torch_1", "Rail_1", "Star_1"))
        << "rails that aren't owned stay as they were";
    EXPECT_EQ(Account().curShipEffect, user->CurShipEffect);
    EXPECT_FALSE(IsShown("previewEquipBtn"));
}

TEST_F(LooksTest, AnEffectOfAppearingIsPaidOnceAndThenUsed) {
    Give(crystals, 580);
    OpenEffects(1);
    Press(Shown("effectItem(Clone)", 1));
    hand.Look("appearing");
    Press(Shown("buyBtn"));
    Agree();
    CloseRewards();
    EXPECT_EQ(Balance(crystals), 80);
    EXPECT_EQ(user->crystal, 80);
    Press(Shown("changeBtn"));
    EXPECT_EQ(Account().curOutEffect, "1");
    EXPECT_EQ(user->CurOutEffect, "1");
    EXPECT_EQ(user->crystal, 80);
    EXPECT_FALSE(IsShown("changeBtn"));
}

TEST_F(LooksTest, ATrailIsTriedBeforeItIsWorn) {
    GiveLook(GoodsType::TrailEffect, "PlayerTrailParticle_2");
    OpenEffects(2);
    hand.Look("trails");
    Press(Shown("tryBtn"));
    hand.Look("trying-trails");
    Press(Shown("closeBtn"));
    Press(Shown("trailItem(Clone)", 3));
    EXPECT_FALSE(IsShown("trailChangeBtn")) << "not owned";
    Press(Shown("trailItem(Clone)", 2));
    Press(Shown("trailChangeBtn"));
    EXPECT_EQ(Account().curTrailEffect, "PlayerTrailParticle_2");
    EXPECT_EQ(user->CurTrailEffect, "PlayerTrailParticle_2");
}

TEST_F(LooksTest, FacesFramesTitlesAndEmojisAreWorn) {
    GiveLook(GoodsType::Head, "10001");
    GiveLook(GoodsType::HeadFrame, "12002");
    GiveLook(GoodsType::Title, "10023");
    GiveLook(GoodsType::Emoji, "Emoji_7");
    OpenProfile(0);
    hand.Look("faces");
    Press(Shown("headItem(Clone)", 1));
    Press(Shown("saveBtn"));
    EXPECT_EQ(user->playerHead, "10001");
    Press(Shown("PageBtn2"));
    hand.Look("frames");
    Press(Shown("headItem(Clone)", 1));
    Press(Shown("saveBtn"));
    EXPECT_EQ(user->playerHeadFrame, "12002");
    Press(Shown("PageBtn4"));
    Press(Shown("titleItem(Clone)", 1));
    hand.Look("titles");
    Press(Shown("saveBtn"));
    EXPECT_EQ(user->playerTitle, "10023");

    Press(Shown("PageBtn3"));
    Press(Shown("headItem(Clone)", 4));
    hand.Look("emojis");
    Press(Shown("emojiPlayBtn"));
    hand.Look("emoji-played");
    Press(Shown("emojiPlayCloseBtn"));
    Press(Shown("saveBtn"));
    hand.Look("emoji-slots");
    Press(Shown("EmojiSlot2"));
    hand.Wait(1);
    EXPECT_THAT(user->playerEmoji, ElementsAre("Emoji_1", "Emoji_7", "Emoji_3", "Emoji_4"));
    EXPECT_EQ(Account().playerEmoji, user->playerEmoji);
    Press(Shown("headItem(Clone)", 7));
    EXPECT_FALSE(IsShown("saveBtn")) << "not owned";
}

// These are requests that no panel sends.
TEST_F(LooksTest, NobodyWearsWhatOthersOwn) {
    const auto before = Account();
    auto wear = [&](std::vector<std::string> ark, const std::string& out, const std::string& trail) {
        C2S_EquipEffect request;
        request.curShipEffectId.assign(ark.begin(), ark.end());
        request.curOutEffectId = out;
        request.curTrailEffectId = trail;
        Send(request);
        hand.Wait(0.1);
    };
    wear({}, "2", "");
    wear({}, "", "PlayerTrailParticle_1");
    wear({}, "0", "OriginEffect");
    wear({"Hull_1"}, "", "");
    wear(std::vector<std::string>(7, "Hull_1"), "", "");
    wear(std::vector<std::string>(10000, "Hull_1"), "", "");
    C2S_ChangePlayerTitle title;
    title.newTitle = "10022";
    Send(title);
    for (int slot : {-1, 4, INT_MAX}) {
        C2S_ChangePlayerEmoji emoji;
        emoji.newEmojiIndex = slot;
        emoji.newEmoji = "Emoji_1";
        Send(emoji);
    }
    C2S_BirthAndReliveEffectBuy purchase;
    purchase.effectId = "1";
    Send(purchase);
    hand.Wait(0.1);
    const auto after = Account();
    EXPECT_EQ(after.curShipEffect, before.curShipEffect);
    EXPECT_EQ(after.curOutEffect, before.curOutEffect);
    EXPECT_EQ(after.curTrailEffect, before.curTrailEffect);
    EXPECT_EQ(after.playerTitle, before.playerTitle);
    EXPECT_EQ(after.playerEmoji, before.playerEmoji);
    EXPECT_EQ(after.outEffectArray, before.outEffectArray) << "without money";
}

}  // namespace
