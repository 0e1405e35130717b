#include <algorithm>

#include "engine/world/SerializeData.h"
#include "game/account/Progress.h"
#include "game/account/UserDataManager.h"
#include "game/core/SerializeDataKey.h"
#include "game/hud/guide/GuideNotification.h"
#include "game/panels/rank/HuntingNotification.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/ui/UIPositions.h"
#include "tests/game/CutLink.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

// Somebody who has never seen the game: presses what it shows, and fights with what it gives. Prints the
// second of each milestone since the first picture.
struct FirstHourTest : EasyRun {
    FirstHourTest() { isBeginner = true; }
    void SetUp() override {
        PlayedRun::SetUp();
        service->teachesBeginners = true;
        BuildSetting::Set("LoginAsGuest", "yes");
        Watch();
    }
    void TearDown() override {
        CutLink::isCut = false;
        PlayedRun::TearDown();
    }
    std::unique_ptr<Link> MakeLink() override { return std::make_unique<CutLink>(*service); }

    // The hero fights by itself in every scene.
    void Watch() {
        SceneLoader::On().afterLoad.Add(Listener<>([this] {
            scenes.push_back(SceneName::current());
            quiet = 0;
            auto* scene = SceneSerializeData::Instance();
            if (scene && !SceneName::IsLobby())
                scene->SetValue(SerializeDataKey::AIAutoKey, "OfflinePlayerAITree");
        }));
    }

    void Visit(const char* thing) {
        if (const SceneObject* found = World::Find(thing))
            if (auto* place = found->GetComponent<LvTransform2D>()) PutHero(place->position());
    }

    // Half a second of somebody who does what the screen asks for.
    void Act() {
        Comes([] { return false; }, 0.5);
        passed = Clock::Seconds() - began;
        hand.Look(Text("hour-{0}", static_cast<int>(passed)));
        if (SceneLoader::IsLoading() || (isHasty && TryPress("跳过"))) return;
        auto* guide = UIPanelManager::GetPanel<GuideNotification>();
        if (guide && guide->IsWaitingForTap()) {
            const auto& targets = guide->heightLightObjList;
            const bool hasTarget = !targets.empty() && targets[0];
            hand.PressAt(hasTarget ? Utils::GetGameObjectScreenPosition(*targets[0]) : Vector2{640, 300});
            taps++;
            return;
        }
        if (SceneName::IsPrologueOrBeginnerGuide()) {
            if (TryPress("closeBtn") || !PropertyManager::Instance()->localPlayer || ++steps % 6 != 0) return;
            for (const char* thing : {"ActiveTrigger_2", "Heart", "Box"}) Visit(thing);
            if (const BaseTrigger* gate = Gate()) PutHero(gate->lvTransform2D()->position());
        } else if (SceneName::IsLobby()) {
            quiet = guide && guide->IsPlaying() ? 0 : quiet + 1;
            for (const char* button : {"收下", "confirmBtn", "确定", "upgrade"})
                if (TryPress(button)) return;
            if (quiet < 6 || (!IsShown("chapterNameText") && TryPress("closeBtn"))) return;
            if (UIUtils::IsCanLevelUpHunterLevel()) return Promote();
            if (!IsShown("chapterNameText")) UIPanelManager::ShowPanel("GameStartNotification");
            TryPress("sureBtn") || TryPress("startBtn") || TryPress("StartBtn") || TryPress("开始狩猎");
        } else if (SceneName::IsRoomScene()) {
            TryPress("enterBtn") || TryPress("startBtn");
        } else if (SceneName::IsLogin() || SceneName::IsDriver()) {
            Advance();
        } else {
            Hunt();
        }
    }

    static void Promote() {
        UIPanelManager::ShowPanel("HuntingNotification");
        UIPanelManager::GetPanel<HuntingNotification>()->OnClickTask(
            UserDataManager::Instance()->hunterLevel);
    }

    // On to the next gate, way or reward, and home.
    void Hunt() {
        for (const char* button : {"endBtn", "结算战利品", "返回主城", "BeginGame", "farme", "激活"})
            if (TryPress(button)) return;
        if (!PropertyManager::Instance()->localPlayer || MyLockvaneManager::TrueTicks() < 1) return;
        MakeEasy();
        if (const BaseTrigger* gate = Gate(); gate && ++steps % 6 == 0)
            PutHero(gate->GetComponent<LvTransform2D>()->position());
    }

    // Until it is so.
    bool Plays(const std::function<bool(const FirstHourTest&)>& isReached, double longest = 200) {
        for (const double since = passed; !isReached(*this);) {
            if (passed - since > longest) return false;
            Act();
        }
        return true;
    }
    bool Sees(const char* text) const { return IsShown(text); }

    std::vector<std::string> scenes;
    bool isHasty = false;  // skips what can be skipped
    const double began = Clock::Seconds();
    double passed = 0;
    int taps = 0, steps = 0, quiet = 0;
};

struct Milestone {
    const char* name;
    std::function<bool(const FirstHourTest&)> isReached;
    double latest;  // in seconds
};
auto Says(const char* text) {
    return [text](const FirstHourTest& test) { return test.Sees(text); };
}
auto Enters(const char* scene, int times = 1) {
    return [=](const FirstHourTest& test) { return std::ranges::count(test.scenes, scene) >= times; };
}
const std::vector<Milestone> milestones = {
    {"hall", Enters("BeginnerGuideStage1"), 75},
    {"first foe", Says("它们来了，开火！"), 90},
    {"own skill", Says("新的力量！技能之力在涌动"), 150},
    {"demon", Says("传说中的英雄"), 240},
    {"story", Says("大地沉入海底，幸存者乘方舟升上天空"), 300},
    {"town", Enters("Lobby"), 300},
    {"prologue", Enters("prologueMap_001"), 400},
    {"first card", Says("激活！"), 420},
    {"town again", Enters("Lobby", 2), 600},
    {"room", Enters("Room"), 600},
    {"first run",
     [](const FirstHourTest& test) { return Enters("Room")(test) && test.scenes.back() != "Room"; }, 600},
};

const UserDataManager& User() { return *UserDataManager::Instance(); }
const std::vector<Milestone> later = {
    {"home", Enters("Lobby", 3), 1500},
    {"rank 2", [](const FirstHourTest&) { return User().hunterLevel >= 2; }, 1500},
    {"ten draws", [](const FirstHourTest&) { return User().totalRandomCardNum >= 10; }, 1500},
    {"second run", Enters("Room", 2), 1680},
    {"rank 3", [](const FirstHourTest&) { return User().hunterLevel >= 3; }, 2400},
    {"first star", [](const FirstHourTest&) { return User().roleDataArray.at(0).roleLevel > 0; }, 2400},
    {"third run", Enters("Room", 3), 2400},
};

TEST_F(FirstHourTest, LeadsFromTheFirstPictureToTheThirdRun) {
    for (const auto* part : {&milestones, &later}) {
        for (const Milestone& milestone : *part) {
            ASSERT_TRUE(Plays(milestone.isReached, 900)) << milestone.name << Ui::Dump();
            std::printf("%-12s %5.0f s\n", milestone.name, passed);
            hand.Look(Text("hour-{0}", milestone.name));
            EXPECT_LE(passed, milestone.latest) << milestone.name;
        }
        std::printf("%d taps\n", taps);
    }
}

// Whoever closes the game in the middle begins the same scene again, and never loses the way.
TEST_F(FirstHourTest, GoesOnWhereverItWasKilled) {
    for (const char* when : {"own skill", "story", "town", "first card", "town again"}) {
        SCOPED_TRACE(when);
        const auto milestone = std::ranges::find(milestones, std::string_view(when), &Milestone::name);
        ASSERT_TRUE(Plays(milestone->isReached)) << Ui::Dump();
        Kill();
        Start();
        scenes.clear();
        Watch();
    }
    EXPECT_TRUE(Plays(milestones.back().isReached)) << Ui::Dump();
}

// Nobody should fall before the first run, but who does isn't stuck.
TEST_F(FirstHourTest, GoesOnAfterAFall) {
    for (const char* when : {"first foe", "prologue"}) {
        SCOPED_TRACE(when);
        const auto milestone = std::ranges::find(milestones, std::string_view(when), &Milestone::name);
        ASSERT_TRUE(Plays(milestone->isReached)) << Ui::Dump();
        ASSERT_TRUE(Comes([] { return !!PropertyManager::Instance()->localPlayer; }));
        for (int i = 0; i < 20 && !Hero().isDead(); i++) {
            TryPress("closeBtn");
            MyLockvaneManager::EnterTick([] {
                DamageParam blow;
                blow.damageMin = blow.damageMax = 100000;
                Hero().health->Damage(blow);
            });
            hand.Wait(1);
        }
        EXPECT_TRUE(Hero().isDead());
        EXPECT_TRUE(Comes([this] {
            for (const char* button : {"endBtn", "结算战利品", "返回主城"}) TryPress(button);
            return SceneName::IsLobby();
        })) << Ui::Dump();
    }
    EXPECT_TRUE(Plays(milestones.back().isReached)) << Ui::Dump();
}

TEST_F(FirstHourTest, CanBeSkipped) {
    isHasty = true;
    EXPECT_TRUE(Plays(milestones.back().isReached)) << Ui::Dump();
    EXPECT_LT(passed, 100);
}

TEST_F(FirstHourTest, LearnsWithoutAConnection) {
    ASSERT_TRUE(Plays(Says("它们来了，开火！")));
    CutLink::isCut = true;
    ASSERT_TRUE(Plays(Says("大地沉入海底，幸存者乘方舟升上天空")));
    EXPECT_FALSE(IsShown("正在尝试重连"));
    CutLink::isCut = false;
    ASSERT_TRUE(Plays(Enters("prologueMap_001"))) << Ui::Dump();
    CutLink::isCut = true;
    ASSERT_TRUE(Plays(Enters("Lobby", 2))) << Ui::Dump();
    hand.Wait(2);
    const std::string uid = QuillonNetwork::player().UserId;
    EXPECT_FALSE(service->profiles.Of(uid).isProloguesuccess);
    CutLink::isCut = false;
    EXPECT_TRUE(Comes([&] { return service->profiles.Of(uid).isProloguesuccess; })) << Ui::Dump();
}

}  // namespace
