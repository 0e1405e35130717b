#include "tests/game/start/PlayedRun.h"

namespace vobrk {

void PlayedRun::Begin(const LoneRun& run) {
    SceneLoader::On().beforeLoad.Add(Listener<>([] { RoomCustomDataManager::Instance()->randomSeed = 1; }));
    run.Begin();
    EXPECT_TRUE(Arrives(run.room));
}

void PlayedRun::BeginWith(bool hasFingers, const std::string& room, const std::string& hero) {
    SceneLoader::On().beforeLoad.Add(Listener<>([hasFingers] { PCInput::Init(hasFingers); }));
    Begin({.room = room, .hero = hero});
    hand.Wait(2);
    if (IsShown("leaveRoomBtn")) Press("closeBtn");  // the last one goes on, behind the settings
}

void PlayedRun::PutHero(const LvVector2& place) {
    MyLockvaneManager::EnterTick([place] { BasePhysicsController::PutAt(Hero(), place); });
    hand.Wait(0.5);
}

const BaseTrigger* PlayedRun::Gate() {
    for (const BaseTrigger* trigger : World::FindComponents<BaseTrigger>()) {
        if (trigger->triggerType == TriggerType::ChangeScene && IsOpen(*trigger)) return trigger;
    }
    return nullptr;
}

void PlayedRun::PressChat() {
    for (Widget* widget : World::FindComponents<Widget>(true))
        if (widget->Owner()->name == "chatBtn") widget->SetActive(true);
    Press("chatBtn");
}

Vector2 PlayedRun::PlaceOf(std::string_view name) {
    for (Widget* widget : World::FindComponents<Widget>()) {
        if (widget->Owner()->name == name) return Ui::CenterOf(*widget).value();
    }
    throw std::runtime_error(std::string(name) + " isn't shown");
}

}  // namespace vobrk
