#include "game/hud/guide/HallEnding.h"

#include <array>

#include "engine/base/Routine.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/hud/guide/SceneLessons.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/view/effects/BlinkEffect.h"

namespace vobrk {

namespace {

constexpr std::array Story = {"大地沉入海底，幸存者乘方舟升上天空", "他们在云上的岛屿重建家园",
                              "年轻的猎人在这里集结成队", "前人留下的卡牌魔盒，藏着对抗恶魔的力量",
                              "新的猎魔士，出发吧!"};

void WithHero(std::function<void(PropertyHolder&)> work) {
    MyLockvaneManager::EnterTick([work = std::move(work)] {
        if (PropertyHolder* hero = GuideNotification::FindPropertyHolder("BloodMageInGuide")) work(*hero);
    });
}

void CallHorde(PropertyHolder& hero) {
    if (BaseTrigger* horde = FindTrigger("ActiveTrigger_10")) horde->Trigger(hero);
}

void StepIntoTheMiddle(PropertyHolder& hero) {
    const LvVector2 middle{55, 70};
    BasePhysicsController::PutAt(hero, middle);
    hero.lvTransform2D()->ForceSetPosition();
}

void Burn(PropertyHolder& hero) { Utils::HolderUseSkillOnce(hero, "Guidance_ForbiddenMagicSkill", false); }

void CloseEyes(GuideNotification& guide) {
    BlinkEffect* eyes = BlinkEffect::Instance();
    if (!eyes) return;
    eyes->FadeIn(3, {});
    guide.scope.Remember("eyes", [eyes = Ref(eyes)] {
        if (eyes) eyes->FadeOut(0.5f, {});
    });
}

}  // namespace

Routine LastMove(GuideNotification& guide) {
    Conceal(guide, {"joystickObj", "btn1Obj", "btn3Obj", "btn7Obj", "backpackBtn"});
    TellChannel(45010);
    co_await Seconds(7);
    WithHero(&CallHorde);
    co_await Seconds(10);
    WithHero(&StepIntoTheMiddle);
    co_await Seconds(3);
    WithHero(&Burn);
    co_await Seconds(1.5);
    CloseEyes(guide);
    co_await Seconds(4);
    guide.scope.Halt();
    guide.ShowClickMask();
    int picture = 0;
    for (const char* caption : Story)
        co_await guide.ShowStoryCoroutine(Text("newFirstAnim_{0}", ++picture), caption);
    guide.scope.Halt(false);
    LeaveScene();
    TellChannel(45011);
    co_await [] { return false; };  // the last picture stays until the town is there
}

}  // namespace vobrk
