#include "game/panels/profile/MailNotification.h"
#include "service/kit/Letters.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

constexpr int diamond = 0, scroll = 40;

class LettersTest : public ServedTest {
protected:
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    void Write(const std::string& title, const std::vector<Goods::Good>& goods) {
        S2C_MailData letter;
        service.Step([&] {
            letter = Letters::Send(service, Uid(), title,
                                   "第一次冒险辛苦了！魔封卷轴可以召唤卡牌，代金券换好看的东西。", goods);
        });
        Receive(letter);
    }
    MailNotification& Open() { return ServedTest::Open<MailNotification>(); }
};

TEST_F(LettersTest, WhatOneBringsIsTakenOnce) {
    Write("欢迎来到猎人之城", {{scroll, "", 3}, {39, "", 10}});
    Write("半月小结", {});
    MailNotification& box = Open();
    hand.Look("letter");
    Press(*box.receiveBtn);
    EXPECT_EQ(Balance(scroll), 3);
    CloseRewards();
    hand.Look("taken");
    EXPECT_FALSE(hand.Press(*box.receiveBtn));
    Press(*box.oneDeleteBtn);
    Agree();
    EXPECT_TRUE(user->mailDataList.empty());
    EXPECT_TRUE(Letters::Of(service, Uid()).empty());
    hand.Look("empty");
}

TEST_F(LettersTest, AHundredAreOpenedAtOnceAndOthersStay) {
    for (int i = 0; i < 130; i++) Write("半月小结", {{diamond, "", 1}});
    Write("半月小结", {});
    const int before = Balance(diamond);
    MailNotification& box = Open();
    Press(*box.oneReceiveBtn);
    Agree();
    EXPECT_EQ(Balance(diamond), before + 100);
    CloseRewards();
    Press(*box.oneDeleteBtn);
    Agree();
    EXPECT_EQ(user->mailDataList.size(), 30u);
    EXPECT_EQ(Letters::Of(service, Uid()).size(), 30u);
}

}  // namespace
