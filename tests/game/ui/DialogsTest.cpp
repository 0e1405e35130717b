/*
 * Drives the game's dialogs with a simulated hand. A test asks something through
 * UINotificationUtil, lets time pass, presses or types, and then reads the outcome from the
 * callbacks, the panel or a text dump of what is on the screen. Much of this is about waiting
 * lines: messages follow one another, a repeated question merges with the one that waits, and a
 * press made during the change must not answer the next. Waits are part of the checks, since
 * dialogs take a moment to come and go. Each test sets up the panel manager anew and quits the
 * world at its end; static callbacks outlive that, so the tests that set them also reset them.
 */
#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/ui/Hand.h"
#include "engine/view/Input.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/core/SceneName.h"
#include "game/online/Hashtable.h"
#include "game/ui/ScrollRectSelectInit.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/ConfirmNotification.h"
#include "game/ui/dialogs/LabelNotification.h"
#include "game/ui/dialogs/NameSettingGuide.h"
#include "game/ui/dialogs/TipsNotification.h"
#include "game/ui/dialogs/ToastNotification.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/dialogs/WarningNotification.h"

using namespace vobrk;

namespace {

class DialogsTest : public testing::Test {
protected:
    void SetUp() override {
        AssetPackage::Default().AddFolder("content");
        // The pictures are optional; without the variable the tests run on the content folder
        // alone.
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        UIPanelManager::Init();
    }
    void TearDown() override {
        // The world goes first, while the assets its objects were made from are still there.
        World::Quit();
        AssetPackage::Default().Clear();
    }
    // Any part of the dump will do, so a short text may be found inside a longer one; tests have
    // to look for something distinctive.
    bool Shows(std::string_view text) { return Ui::Dump().find(text) != std::string::npos; }
    Hand hand;
};

TEST_F(DialogsTest, WarningsFollowOneAfterAnother) {
    int clicks = 0;
    std::string longText;
    // Long enough that it can't fit into the window, which is what turns scrolling on below.
    for (int i = 0; i < 40; i++) longText += "很长的消息 ";
    UINotificationUtil::ShowWarningNotification("公告", "第一条", true, false, [&] { clicks++; });
    UINotificationUtil::ShowWarningNotification("公告", longText);
    UINotificationUtil::ShowWarningNotification("警告", "第三条", false, true);
    hand.Wait(0.4);
    auto* warning = WarningNotification::Instance();
    EXPECT_TRUE(Shows("第一条"));
    hand.Look("warning");
    EXPECT_TRUE(hand.Press(*warning->closeBtn));
    EXPECT_EQ(clicks, 1);
    // By now the next message is on its way but doesn't take presses yet; the further 0.4 s below
    // make it ready.
    hand.Wait(0.22);
    EXPECT_FALSE(hand.Press(*warning->closeBtn));  // a double tap must not close the next one, too
    hand.Wait(0.4);
    EXPECT_TRUE(warning->scrollRect->vertical);
    hand.Look("warning_long");
    hand.Press(*warning->closeBtn);
    hand.Wait(0.4);
    EXPECT_TRUE(Shows("第三条"));
    // The same window serves all three messages, so the scrolling of the long one must be undone
    // for a short one.
    EXPECT_FALSE(warning->scrollRect->vertical);
    hand.Press(*warning->closeBtn);
    UINotificationUtil::HideNotification(UINotificationUtil::BaseNotificationPath);
    hand.Wait(0.4);
    EXPECT_TRUE(Shows("第三条"));  // can't be hidden
    // With the flag gone, the same call that did nothing above closes the message.
    warning->GetNotification()->cannotHide = false;
    UINotificationUtil::HideNotification(UINotificationUtil::BaseNotificationPath);
    hand.Wait(0.4);
    EXPECT_FALSE(Shows("第三条"));
}

TEST_F(DialogsTest, TheSameQuestionIsAskedOnceWithItsNewestAnswers) {
    std::string seen;
    auto ask = [&](const std::string& question, const std::string& answer) {
        // The answer is copied, because the callback runs long after this call has returned, while
        // seen lives as long as the test.
        UINotificationUtil::ShowBaseConfirmNotification("问", question, [&seen, answer] { seen += answer; });
    };
    // A repeated question keeps its place and takes the newer answer. So the four calls leave two
    // questions, "come?" with "second " and "be friends?" with "fourth ".
    ask("come?", "first ");
    ask("be friends?", "third ");
    ask("come?", "second ");
    ask("be friends?", "fourth ");
    hand.Wait(0.5);
    auto* confirm = UIPanelManager::GetPanel<ConfirmNotification>();
    // Twice as many presses as questions, so a question that was wrongly kept twice would add its
    // answer to the text.
    for (int i = 0; i < 4; i++) {
        hand.Press(*confirm->confirmBtn);
        hand.Wait(0.5);
    }
    EXPECT_EQ(seen, "second fourth ");
}

// As if a second try failed at once, too.
TEST_F(DialogsTest, AnAnswerMayAskTheSameAgain) {
    int tries = 0;
    // The function is captured by reference so that it can call itself, and has to outlive the
    // last answer.
    std::function<void()> ask = [&] {
        UINotificationUtil::ShowBaseConfirmNotification("提示", "再试一次？", [&] {
            // The same question is asked from within its own answer, so it must not be merged with
            // the one just being closed. The tries go 1, 2, 3: the first two ask again and the
            // third doesn't, which makes three questions in all.
            if (++tries < 3) ask();
        });
    };
    ask();
    for (int i = 1; i <= 3; i++) {
        hand.Wait(0.5);
        ASSERT_TRUE(Shows("再试一次？"));
        hand.Press(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn);
        EXPECT_EQ(tries, i);
    }
    hand.Wait(0.5);
    EXPECT_FALSE(Shows("再试一次？"));
}

TEST_F(DialogsTest, AFingerThatIsDownAlreadyDoesNotAnswerTheNextMessage) {
    UINotificationUtil::ShowWarningNotification("提示", "正在重连");
    UINotificationUtil::ShowWarningNotification("提示", "你被请出了房间");
    hand.Wait(0.5);
    // Taken while the first message is up; the finger goes down and up at this one point, though
    // the message changes in between.
    const Vector2 button = *Ui::CenterOf(*WarningNotification::Instance()->closeBtn);
    Input::OnTouch(1, TouchPhase::Began, button);
    hand.Wait(0.1);
    UINotificationUtil::HideNotification(UINotificationUtil::BaseNotificationPath);
    hand.Wait(0.1);
    Input::OnTouch(1, TouchPhase::Ended, button);
    hand.Wait(0.5);
    // The finger went down on the first message and was lifted on the second, and that doesn't
    // count as a press on the second.
    EXPECT_TRUE(Shows("你被请出了房间"));
}

TEST_F(DialogsTest, EnterAndEscapeAnswer) {
    std::string said;
    auto say = [&](const char* what) { return [&said, what] { said += what; }; };
    using Dialogs = UINotificationUtil;
    struct Case {
        std::function<void()> ask;
        // What each key should make the dialog say; an empty text means that no callback runs.
        const char *enter, *escape;
        // False where the question has to stay on the screen after Escape.
        bool isLeftByEscape = true;
    };
    const Case cases[] = {
        {[&] { Dialogs::ShowWarningNotification("提示", "news", true, false, say("read")); }, "read", "read"},
        {[&] { Dialogs::ShowBaseConfirmNotification("提示", "go?", say("yes"), {}); }, "yes", ""},
        // A "no" that does something, such as giving up a run, needs its button.
        {[&] { Dialogs::ShowBaseConfirmNotification("提示", "go on?", say("yes"), say("no")); }, "yes", "",
         false},
    };
    for (const Case& one : cases) {
        // Escape comes first. Where it leaves the question standing, the next round asks the same
        // one again, which merges with it, and Enter then closes it.
        for (int key : {Key::Escape, Key::Enter}) {
            one.ask();
            hand.Wait(0.5);
            hand.Key(key);
            // The exchange also empties the text for the next key.
            EXPECT_EQ(std::exchange(said, ""), key == Key::Enter ? one.enter : one.escape);
            hand.Wait(0.5);
            // All cases share this title, so finding it means that a dialog is still open.
            EXPECT_EQ(Shows("提示"), key == Key::Escape && !one.isLeftByEscape);
        }
    }
}

TEST_F(DialogsTest, AnEnterThatEndsALineAnswersNothingElse) {
    int answers = 0;
    // The field has the focus without a click, as if the player were writing in the chat when the
    // questions come.
    InputField::FocusOnly(World::Create("chat", Canvas::Master().Owner())->AddComponent<InputField>());
    for (const char* question : {"friends?", "come?"})
        UINotificationUtil::ShowBaseConfirmNotification("提示", question, [&] { answers++; });
    hand.Wait(0.5);
    // This first Enter only ends the line: the focus is gone, but the question is still
    // unanswered.
    hand.Key(Key::Enter);
    EXPECT_FALSE(InputField::IsTyping());
    EXPECT_EQ(answers, 0);
    for (int repeat = 0; repeat < 10; repeat++) {  // as a keyboard does for a key that is held
        Input::OnKey(Key::Enter, true);
        hand.Wait(0.1);
    }
    // The key went down ten times without being released. A second answer would mean that it had
    // run on into the question that followed.
    EXPECT_EQ(answers, 1);
}

TEST_F(DialogsTest, WaitingQuestionsAreDroppedWithTheirScene) {
    // Two of them, so that one is shown and one still waits when the scene changes.
    for (const char* question : {"甲", "乙"})
        UINotificationUtil::ShowMultiButtonNotification("选择", question, {}, 2, {}, {});
    hand.Wait(0.5);
    // Raising the event by hand does what matters here of a scene change, without loading one.
    SceneLoader::On().beforeLoad.Raise("test");
    hand.Wait(0.5);
    EXPECT_TRUE(World::FindComponents<MultiConfirmNotification>(true).empty());
}

TEST_F(DialogsTest, ConfirmsAnswerAndChoicesTellTheirNumber) {
    std::string seen;
    // The last text is the caption of the confirming button.
    UINotificationUtil::ShowBaseConfirmNotification(
        "提示", "购买？", [&] { seen += "yes "; }, [&] { seen += "no "; }, "购买");
    UINotificationUtil::ShowBaseConfirmNotification(0, 50, [&] { seen += "paid "; });
    hand.Wait(0.4);
    hand.Look("confirm");
    auto* confirm = UIPanelManager::GetPanel<ConfirmNotification>();
    EXPECT_TRUE(Shows("购买"));
    hand.Press(*confirm->cancelBtn);
    EXPECT_FALSE(hand.Press(*confirm->cancelBtn));  // a double tap answers once, and not the next question
    hand.Wait(0.4);
    EXPECT_TRUE(hand.Press(*confirm->confirmBtn));
    EXPECT_FALSE(hand.Press(*confirm->confirmBtn));
    hand.Wait(0.4);
    // The first question was cancelled and the second confirmed, each once in spite of the double
    // taps; "yes " would mean that the first had been confirmed.
    EXPECT_EQ(seen, "no paid ");

    int chosen = -1;
    UINotificationUtil::ShowMultiButtonNotification("选择观看玩家", "", [&](int index) { chosen = index; }, 3,
                                                    {}, {"霜", "炎"});
    hand.Wait(0.4);
    hand.Look("choices");
    auto* multi = UIPanelManager::GetPanel<MultiConfirmNotification>();
    // Three choices but two names, so the third button shows its number. The quotes belong to the
    // dump and keep the 3 from being found inside other text.
    EXPECT_TRUE(Shows("炎") && Shows("\"3\""));
    // The window has a fourth button, which can't be pressed when three choices are offered.
    EXPECT_FALSE(hand.Press(*multi->ConfirmBtn4));
    EXPECT_TRUE(hand.Press(*multi->ConfirmBtn2));
    // Choices are counted from zero, so the second button tells 1.
    EXPECT_EQ(chosen, 1);
}

TEST_F(DialogsTest, ListsAreChosenFromUpToTheirLimit) {
    std::vector<int> confirmed, refused;
    auto choose = [&](int most) {
        // The list begins with entry 1 chosen. Of the callbacks the first gets an accepted choice,
        // the second one that doesn't fit the limit, and the third closes the list when it is
        // cancelled.
        UINotificationUtil::ShowBaseSelectArrayNotification(
            {"Sword", "Bow", "火球", "冰箭"}, {1}, most, [&](auto& chosen) { confirmed = chosen; },
            [&](auto& chosen) { refused = chosen; },
            [](auto&) {
                UINotificationUtil::HideNotification(UINotificationUtil::BaseSelectListNotificationPath);
            });
        hand.Wait(0.4);
    };
    choose(2);
    auto* list = UIPanelManager::GetPanel<ScrollRectSelectInit>();
    // The index is that of the entry in the whole list, also while a filter hides some; the result
    // tells whether the entry could be pressed.
    auto press = [&](int index) { return hand.Press(*list->itemObj[index].Root()->GetComponent<Widget>()); };
    hand.Press(*list->confirmBtn);
    // One entry is chosen where two are asked for, so the choice goes to the second callback and
    // the list stays open.
    EXPECT_EQ(refused, std::vector{1});
    // The choice goes from {1} over {1, 2} to {2, 0}. The order of the two presses matters, as the
    // result is compared in the order of choosing.
    EXPECT_TRUE(press(2) && press(0));  // the third choice drops the first
    hand.Look("select");
    hand.Press(*list->confirmBtn);
    EXPECT_EQ(confirmed, (std::vector{2, 0}));

    hand.Press(*list->filterInputFilter);
    // The filter doesn't mind upper and lower case: "BO" leaves "Bow", entry 1, and hides "Sword",
    // entry 0.
    hand.Type("BO");
    hand.Press(*list->filterBtn);
    EXPECT_TRUE(press(1));
    EXPECT_FALSE(press(0));
    hand.Press(*list->cancelBtn);
    hand.Wait(0.4);
    EXPECT_FALSE(list->IsShow());

    // With this limit an empty choice is accepted. The press on entry 1 takes back what was chosen
    // from the start, and confirmed, which still held {2, 0}, becomes empty.
    choose(INT32_MIN);
    EXPECT_EQ(list->filterInputFilter->text, "");  // all are shown again
    press(1);
    hand.Press(*list->confirmBtn);
    EXPECT_TRUE(confirmed.empty());
}

TEST_F(DialogsTest, TextsAreAskedFor) {
    std::string typed;
    int edits = 0;
    static int* counted = &edits;
    InputFieldNotification::onTextEdited = [] { ++*counted; };
    UINotificationUtil::ShowBaseInputFieldIntConfirmNotificaition(
        "卡组名字", [&](auto& text) { typed = text; }, {}, {.tips = "最多8个字", .defaultText = "我的"});
    hand.Wait(0.4);
    auto* panel = UIPanelManager::GetPanel<InputFieldNotification>();
    hand.Press(*panel->inputField);
    hand.Type("卡组");
    hand.Look("input");
    EXPECT_TRUE(hand.Press(*panel->confirmBtn));
    // The typed text goes behind the default one, which isn't replaced.
    EXPECT_EQ(typed, "我的卡组");
    // Two characters typed in one go count as one edit.
    EXPECT_EQ(edits, 1);
    EXPECT_FALSE(panel->IsShow());
    InputFieldNotification::onTextEdited = nullptr;

    hand.Wait(0.4);
    UINotificationUtil::ShowBaseInputFieldIntConfirmNotificaition("队伍", [&](auto& text) { typed = text; },
                                                                  {},
                                                                  {.contentType = ContentType::IntegerNumber,
                                                                   .hideCancelBtn = true,
                                                                   .autoHideWhenConfirmBtnClick = false});
    hand.Wait(0.4);
    EXPECT_FALSE(Shows("最多8个字"));  // which belongs to the last question
    EXPECT_FALSE(hand.Press(*panel->cancelBtn));
    hand.Press(*panel->confirmBtn);
    // The empty text shows both that the callback ran, as typed still held the last name, and that
    // the old default text is gone.
    EXPECT_EQ(typed, "");
    // Without automatic hiding, it is up to the one who asked to close the panel after the answer.
    EXPECT_TRUE(panel->IsShow());
    SceneLoader::On().beforeLoad.Raise("test");
    EXPECT_FALSE(panel->IsShow());  // nobody in the next scene waits for the answer
}

TEST_F(DialogsTest, ANewPlayersNameIsSetWithTheGuidesHelp) {
    SceneName::AfterSceneUnloaded("Login");
    // Static, so that the callback needs no capture. It is set again on the next line, because a
    // static is initialized only once even if the test is repeated.
    static bool isInGame;
    isInGame = false;
    InputFieldNotification::enterGame = [] { isInGame = true; };
    std::string name, code;
    int asked = 0;
    UINotificationUtil::ShowNameInputFieldIntConfirmNotificaition(
        "设置名字", [&](auto& typed, auto& invitation) { name = typed, code = invitation, asked++; }, {},
        {.hideCancelBtn = true, .isNameSetting = true, .hasKeys = true});
    auto* panel = UIPanelManager::GetPanel<InputFieldNotification>();
    EXPECT_EQ(panel->Owner()->name, "NameInputFieldConfirmNotification(Clone)");  // others look for it
    NameSettingGuide& guide = *panel->Guide();
    // The middle of the page, where a tap moves the guide's talk on.
    auto tap = [&] { hand.PressAt({640, 360}); };

    hand.Wait(1.2);
    hand.Look("name_landing");
    tap();
    hand.Wait(2);
    hand.Look("name_talk");
    // While the guide talks, the name can't be confirmed.
    EXPECT_FALSE(hand.Press(*panel->confirmBtn));
    hand.Wait(0.5);
    tap();
    hand.Wait(0.5);
    tap();  // too early
    hand.Wait(1.1);
    // The early tap was ignored and not kept for later, or the field would be there by now.
    EXPECT_FALSE(panel->inputField.Object()->IsActive());
    for (int repeat = 0; repeat < 10; repeat++) {  // as a keyboard does for a key that is held
        Input::OnKey(Key::Enter, true);
        hand.Wait(0.1);
    }
    Input::OnKey(Key::Enter, false);
    // After this second the input field is up, but the held key must not have confirmed an empty
    // name on the way.
    EXPECT_EQ(asked, 0);

    EXPECT_TRUE(hand.Press(*panel->inputField));
    hand.Type("霜");
    EXPECT_TRUE(hand.Press(*guide.inviteBtn));
    EXPECT_TRUE(hand.Press(*guide.checkBtn));
    hand.Wait(0.1);
    // Checking without a code is answered by the page itself, before any reply comes in.
    EXPECT_TRUE(Shows("请先输入邀请码"));
    hand.Press(*guide.inviteInputField);
    hand.Type("A1");
    S2C_SubmitInviteCode answer;
    answer.rtCode = 2001;
    // Feeds the reply in as if the server had sent it; 180 is the number under which this message
    // arrives.
    NetSystemManager::OnEvent(180, NetSystemManager::GetProtocolBytes(answer), 0);
    hand.Wait(0.1);
    hand.Look("name_input");
    EXPECT_TRUE(Shows("该邀请码不存在"));
    EXPECT_TRUE(hand.Press(*panel->confirmBtn));
    // Name and code reach the callback as two values, joined here just for the comparison.
    EXPECT_EQ(name + code, "霜A1");
    EXPECT_TRUE(panel->IsShow());  // until the server agrees

    // The second part of the guide, played once the name is accepted; it repeats the typed name in
    // its text.
    panel->PlayNameSettingGuide();
    hand.Wait(4.1);
    hand.Look("name_end");
    EXPECT_TRUE(Shows("霜，真是个好名字！"));
    tap();
    hand.Wait(2);
    // The first tap only moves the talk on, and the second one enters the game and closes the
    // panel.
    EXPECT_FALSE(isInGame);
    tap();
    EXPECT_TRUE(isInGame);
    EXPECT_FALSE(panel->IsShow());
    InputFieldNotification::enterGame = nullptr;
}

TEST_F(DialogsTest, OnADesktopANameIsTypedAndConfirmedWithoutAClick) {
    SceneName::AfterSceneUnloaded("Login");
    // With keys the field has the focus by itself. Without them the typed text goes nowhere, so
    // the name stays empty throughout.
    for (bool hasKeys : {true, false}) {
        std::string name;
        UINotificationUtil::ShowNameInputFieldIntConfirmNotificaition(
            "设置名字", [&](auto& typed, auto&) { name = typed; }, {},
            {.isNameSetting = true, .hasKeys = hasKeys});
        const auto* panel = UIPanelManager::GetPanel<InputFieldNotification>();
        while (!panel->inputField.Object()->IsActive()) hand.Wait(1), hand.PressAt({640, 10});
        hand.Wait(0.1);
        EXPECT_EQ(InputField::IsTyping(), hasKeys) << "a phone's keyboard would cover the page";
        hand.Type("霜");
        hand.Key(Key::Enter);
        EXPECT_EQ(name, hasKeys ? "霜" : "");
        // A refusal lies over the name page. The next Enter must close this message and not
        // confirm the name again.
        UINotificationUtil::ShowWarningNotification("提示", "taken");
        hand.Wait(0.5);
        hand.Key(Key::Enter);
        hand.Wait(0.5);
        hand.Type("雪");
        hand.Key(Key::Enter);
        // The focus came back to the field when the message was closed, and its text was kept, so
        // the new character follows the old one.
        EXPECT_EQ(name, hasKeys ? "霜雪" : "");
    }
}

TEST_F(DialogsTest, DevelopersSeeLongTexts) {
    std::string lines;
    for (int i = 0; i < 60; i++) lines += "角色金币：" + std::to_string(i) + "\r\n";
    UINotificationUtil::ShowDebugLabelNotification("角色调试信息", lines);
    hand.Wait(0.4);
    hand.Look("label");
    auto* panel = UIPanelManager::GetPanel<LabelNotification>();
    // The label grows with its sixty lines, so the text isn't cut off at the height of the window.
    EXPECT_GT(panel->messageText->Size().y, 1000);
    EXPECT_TRUE(hand.Press(*panel->closeBtn));
    EXPECT_FALSE(panel->IsShow());
}

TEST_F(DialogsTest, ToastsLeaveByThemselvesAndElevenAreEnough) {
    // One more than the column holds: the twelfth is dropped and doesn't wait for a place. The
    // numbers looked for have two digits, because the first toast's text is also the beginning of
    // the later ones.
    for (int i = 1; i <= 12; i++) UINotificationUtil::ShowToast("消息" + std::to_string(i));
    hand.Wait(0.5);
    hand.Look("toasts");
    EXPECT_TRUE(Shows("消息11"));
    EXPECT_FALSE(Shows("消息12"));
    hand.Wait(2);
    EXPECT_FALSE(Shows("消息11"));
    UINotificationUtil::ShowToast("还有一条", "CommonUI/gem");
    World::Frame(5, 0.1);  // a scene is read meanwhile
    hand.Wait(0.5);
    // The toast has to survive the long frame before it, or it would be gone before anyone saw it.
    // Its picture appears in the dump by name.
    EXPECT_TRUE(Shows("还有一条") && Shows("[gem]"));
    // The size counts bytes, three for each of these characters. Both pieces have 15, so the loop
    // adds 19 pieces to the first and ends at 300 bytes, or 100 characters.
    std::string news = "很长的消息";
    while (news.size() < 300) news += "，还没有完";
    UINotificationUtil::ShowToast(news);
    hand.Wait(0.5);
    hand.Look("toast_long");
    auto* toasts = UIPanelManager::GetPanel<ToastNotification>();
    for (Label* title : toasts->Layout.Object()->GetComponentsInChildren<Label>())
        EXPECT_LE(title->PreferredHeight(), title->Size().y);  // all its lines lie in its box
}

TEST_F(DialogsTest, ToastsFromAnywhereShareOneColumn) {
    UIPanelManager::ShowToast("甲");
    UINotificationUtil::ShowToast("乙");
    // Both ways to show a toast must end in the same panel, or two columns would lie over each
    // other.
    EXPECT_EQ(World::FindComponents<ToastNotification>().size(), 1);
}

TEST_F(DialogsTest, TipsStandBesideTheirTargetAndCloseOnATouchElsewhere) {
    auto* target = World::Create("target", Canvas::Master().Owner())->AddComponent<Button>();
    target->SetRect(600, 400, 80, 80);
    hand.Wait(0.1);
    UIPanelManager::ShowPanel("TipsNotification", target->Owner(), "剑", "一把很锋利的剑，攻击力很高。",
                              TipsPosition::Up, TipsAlign::Right, TipsCloseType::ClickOutSideClose);
    hand.Wait(0.4);
    hand.Look("tip");
    auto* tip = TipsNotification::Instance();
    // The bubble's lower left corner touches the target's upper right one.
    Rect box = tip->bgRect->Box();
    Vector2 corner = *Ui::ToScreen(*tip->bgRect) * Vector2{box.x, box.y};
    // The rectangle counts y down from the top, the screen up from the bottom of its 720 units. So
    // the target's right edge is at 600 + 80 = 680 and its upper edge at 720 - 400 = 320.
    EXPECT_NEAR(corner.x, 680, 1);
    EXPECT_NEAR(corner.y, 320, 1);
    // A touch on the bubble itself isn't one outside, so the tip stays.
    hand.PressAt(*Ui::CenterOf(*tip->bgRect));
    EXPECT_TRUE(tip->IsShow());
    hand.PressAt({20, 20});
    EXPECT_FALSE(tip->IsShow());
}

}  // namespace
