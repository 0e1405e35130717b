#include "engine/ui/parts/RepeatPressEventTrigger.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<RepeatPressEventTrigger> registered;
}

void RepeatPressEventTrigger::ReadFields(FieldReader& reader) {
    reader.Read("interval", interval);
    reader.Read("durTime", durTime);
}

void RepeatPressEventTrigger::Awake() {
    Widget& button = *GetComponent<Widget>();
    button.onDown.Add(On(this, &RepeatPressEventTrigger::OnPointerDown));
    button.onUp.Add(On(this, &RepeatPressEventTrigger::OnPointerUp));
    button.onExit.Add(On(this, &RepeatPressEventTrigger::OnPointerExit));
}

void RepeatPressEventTrigger::OnPointerDown(PointerEvent) {
    Log::Info("OnPointerDown");
    m_OnLongpress.RaiseToPresent("long press");
    onPointerDownEvent.RaiseToPresent("press");
    pressTime = 0;
    isPointDown = true;
    lastInvokeTime = World::Time().time;
}

void RepeatPressEventTrigger::Update() {
    const FrameTime& time = World::Time();
    if (!isPointDown || time.time - lastInvokeTime <= interval) return;
    m_OnLongpress.RaiseToPresent("long press");
    lastInvokeTime = time.time;
    pressTime += static_cast<float>(time.delta);
    timePoint += static_cast<float>(time.delta);
    if (interval > 0) interval -= ++pointTime * durTime;
}

void RepeatPressEventTrigger::OnPointerUp(PointerEvent event) {
    Log::Info("OnPointerUp");
    onPointerUpEvent.RaiseToPresent("release");
    OnPointerExit(event);
}

void RepeatPressEventTrigger::OnPointerExit(PointerEvent) {
    isPointDown = false;
    pointTime = 0;
    pressTime = 0;
    interval = baseInterval;
}

}  // namespace vobrk
