#include "engine/world/Component.h"

#include <map>
#include <stdexcept>
#include <typeinfo>

#include "engine/base/Log.h"
#include "engine/base/Routine.h"
#include "engine/world/World.h"

namespace vobrk {

template class Kinds<Component>;

Component::Component() = default;
Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    isEnabled = enabled;
    if (!owner || !owner->IsActive()) return;
    enabled ? SwitchOn() : SwitchOff();
}

bool Component::IsActiveAndEnabled() const { return isEnabled && owner && owner->IsActive(); }

bool Component::IsBefore(const Component& other) const {
    if (owner != other.owner) return owner->IsBefore(*other.owner);
    for (auto& component : owner->Components()) {
        if (component.get() == this) return this != &other;
        if (component.get() == &other) return false;
    }
    return false;
}

uint16_t Component::NumberOfClass() {
    static std::map<const std::type_info*, uint16_t> numbers;
    auto [place, isNew] = numbers.try_emplace(&typeid(*this), static_cast<uint16_t>(numbers.size() + 1));
    if (place->second >= MostClasses) throw std::logic_error("there are too many classes of components");
    return place->second;
}

void Component::Wake() {
    if (isAwake) return;
    isAwake = true;
    Contained("Awake", [&] { Awake(); });
}

int Component::StartRoutine(Routine routine) {
    if (!routines) routines = std::make_unique<Routines>();
    World::List(this, Steps);
    return routines->Start(std::move(routine), World::Time().time, World::Time().frame);
}

void Component::StopRoutine(int id) {
    if (routines) routines->Stop(id);
}

void Component::SwitchOn() {
    if (isRunning || !isEnabled) return;
    Wake();
    isRunning = true;
    if (!isStarted) World::StartLater(this);
    World::List(this, frameHooks);
    Contained("OnEnable", [&] { OnEnable(); });
}

void Component::WakeLate() {
    if (frameHooks & LateUpdates) return;
    frameHooks |= LateUpdates;
    if (isRunning) World::List(this, LateUpdates);
}

void Component::SwitchOff() {
    if (!isRunning) return;
    isRunning = false;
    Contained("OnDisable", [&] { OnDisable(); });
}

}  // namespace vobrk
