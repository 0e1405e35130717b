#include "game/battle/skills/BaseSkillController.h"

#include "engine/base/InTick.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Skills.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

int uses = 0, carried = 0;

// Removes its own user's skills while it is used.
class ForgetSkill : public BaseSkill {
    void UseSkill(int holderIndex) override {
        BaseSkill::UseSkill(holderIndex);
        auto* entity = useSkillerObj->GetComponent<PropertyHolder>();
        entity->skillController->CreateSkillHolderSelf("");
        uses += skillRow->Id == "forget";
    }
};
const Kinds<BaseSkill>::Of<ForgetSkill> forget;

class LateSkill : public BaseSkill {
    void SetPropertyHolder(PropertyHolder* holder) override { carried += holder ? 1 : -1; }
    void UseSkill(int holderIndex) override {
        BaseSkill::UseSkill(holderIndex);
        SyncTimer::Recording recording(LockvaneManager::Timer(), syncTimerIndex);
        LockvaneManager::Timer().SetTimer([](int32_t) { uses++; }, 0);
    }
};
const Kinds<BaseSkill>::Of<LateSkill> late;

// A buff that is triggered by each skill of its bearer.
class ChangeableBuff : public BaseBuffSkill, public ITriggerBuffSkill {
    void ChangeProperty() override { holder->useSkillTriggerBuffSkillList.push_back(this); }
    void DeleteProperty() override { std::erase(holder->useSkillTriggerBuffSkillList, this); }
    void AddBuffSkill(const DamageParam&) override {}
    const std::vector<int>& UseBuffSkillAfterUseSkillProbaility() const override { return always; }
    const std::vector<std::string>& UseBuffSkillAfterUseSkill() const override { return fire; }
    std::vector<int> always{1000};
    std::vector<std::string> fire{"fire"};
};
const Kinds<BaseBuffSkill>::Of<ChangeableBuff> changeable;

class QuietBuff : public BaseBuffSkill {};
const Kinds<BaseBuffSkill>::Of<QuietBuff> quiet;

class BaseSkillControllerTest : public BattleTest {
protected:
    BaseSkillControllerTest() {
        std::vector<Cells> buffs;
        for (std::string id : {"fire", "plain"}) {
            buffs.push_back({{"Id", id}, {"ClassName", "QuietBuff"}, {"Duration", "-1"}});
        }
        buffs[0].insert({{"OldSkill", "sword"}, {"NewSkill", "flame"}});
        buffs.push_back({{"Id", "changeable"}, {"ClassName", "ChangeableBuff"}, {"Duration", "-1"}});
        LoadRows<BuffSkillConfig>(buffs);
        LoadRows<SkillConfig>({{{"Id", "forget"}, {"ClassName", "ForgetSkill"}},
                               {{"Id", "strike"}, {"ClassName", "LateSkill"}}});
        LoadRows<SkillContainerConfig>(
            {{{"Id", "button"}, {"Skill", "forget"}}, {{"Id", "second"}, {"Skill", "strike"}}});
        std::vector<Cells> holders;
        for (std::string id : {"sword", "flame", "bow"}) {
            holders.push_back({{"Id", id}, {"SkillContainerName", "button;second"}});
        }
        LoadRows<SkillHolderConfig>(holders);
        LoadRows<PropertyConfig>({{{"ID", "Slime"}, {"BaseSkillHolder", "sword"}}});
        AddEntity("Slime", R"("BaseSkillController", )");
        carried = 0;
        controller = Spawn("Slime")->skillController;
    }
    std::string Skills() const { return controller->skillHolder ? controller->skillHolder->row->Id : ""; }

    BaseSkillController* controller;

    vobrk::InTick inTick;  // the tests act for the simulation
};

}  // namespace

TEST_F(BaseSkillControllerTest, ASkillMayRemoveItsOwnSkillHolder) {
    uses = 0;
    InTick([&] { controller->StartSkillAccumlate(0, false); });
    EXPECT_EQ(uses, 1);
    EXPECT_EQ(Skills(), "");
}

TEST_F(BaseSkillControllerTest, AStartedSkillGoesOnWhenItsUserGetsOthers) {
    uses = 0;
    controller->AddBuffSkill("changeable", 0, 0);
    InTick([&] { controller->StartSkillAccumlate(1, false); });
    EXPECT_EQ(Skills(), "flame");
    EXPECT_EQ(carried, 1);
    PlayFor(1);
    EXPECT_EQ(uses, 1);
}

TEST_F(BaseSkillControllerTest, BuffsChangeSkillsAsLongAsTheyLast) {
    int fire = controller->AddBuffSkill("fire", 0, 0);
    controller->AddBuffSkill("plain", 0, 0);
    EXPECT_EQ(Skills(), "flame");
    controller->DeleteBuffSkill(fire);
    EXPECT_EQ(Skills(), "sword");

    // Skills that are exchanged for others lose the change that the buff has made.
    controller->AddBuffSkill("fire", 0, 0);
    AddTemplate("SkillHolderItem",
                R"({"parts": ["LvTransform2D", "FastPhysicsItem", "BuilderCreateSerializeData",
        "SkillHolderItem"], "data": [["SkillHolder", "bow"]]})");
    SceneObject* item = nullptr;
    InTick(
        [&] { item = GameResourceManager::LoadSyncAndSyncInstantiate("^^SkillHolderItem.prefab", {}, 0); });
    auto take = [&] { controller->PickUpSkillHolder(*item->GetComponent<FastPhysicsItem>()); };
    InTick(take);
    EXPECT_EQ(Skills(), "bow");
    EXPECT_EQ(item->GetComponent<SkillHolderItem>()->skillHolder->row->Id, "sword");
    InTick(take);
    EXPECT_EQ(Skills(), "flame");
}

TEST_F(BaseSkillControllerTest, GoesOnInTheNextLevelWithTheSkillsItHad) {
    PlayerDataSerializeUtil::Init();
    controller->ChangeSkillHolder("bow");
    CarriedData carried;
    controller->Serialize(carried);
    controller->ChangeSkillHolder("sword");
    controller->AddBuffSkill("fire", 0, 0);
    CarriedData changed;
    controller->Serialize(changed);
    EXPECT_EQ(changed[SerializeKey::BaseSkillControllerSkillHolder], "sword");

    controller->DeSerialize(carried);
    controller->InitAfterPropertyHolderStart();
    EXPECT_EQ(Skills(), "bow");
}

TEST_F(BaseSkillControllerTest, BuffsWaitForTheStart) {
    controller->ResetObj();
    EXPECT_EQ(controller->AddBuffSkill("plain", 0, 0), 0);
    EXPECT_EQ(controller->AddBuffSkill("fire", 0, 0), 1);
    controller->DeleteBuffSkill(0);
    PlayerDataSerializeUtil::Init();
    controller->DeSerialize({{SerializeKey::BaseSkillControllerSkillHolder, "sword"}});
    controller->InitAfterPropertyHolderStart();
    EXPECT_EQ(controller->buffSkillContainer->GetBuffSkillNum("plain"), 0);
    EXPECT_EQ(controller->buffSkillContainer->GetBuffSkillNum("fire"), 1);
    EXPECT_EQ(Skills(), "flame");  // it also changes the skills from before

    controller->isHaveBuffSkill = false;
    EXPECT_EQ(controller->AddBuffSkill("plain", 0, 0), -1);
}
