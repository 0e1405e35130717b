#include "game/ui/UIDragItem.h"

#include <algorithm>
#include <utility>

#include "engine/base/Kinds.h"
#include "engine/view/Input.h"
#include "engine/world/World.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<UIDragItem> registered;

Vector2 PlaceOf(int64_t finger) {
    const auto touch = std::ranges::find(Input::Touches(), finger, &Touch::finger);
    return touch == Input::Touches().end() ? Vector2() : Utils::GetScreenPosToCanvasWorldPos(touch->place);
}

}  // namespace

void UIDragItem::SetDrag(Drag newDrag) {
    drag = std::move(newDrag);
    catchesPointer = drag.end != nullptr;
    for (Listeners* all : {&onBeginDrag, &onDrag, &onEndDrag}) all->Clear();
    if (!drag.end && !copy) return;
    onBeginDrag.Add(On(this, &UIDragItem::Begin));
    onDrag.Add(On(this, &UIDragItem::Move));
    onEndDrag.Add(On(this, &UIDragItem::End));
}

void UIDragItem::Begin(PointerEvent event) {
    if (copy || !drag.end) return;
    current = drag;
    finger = event.finger;
    auto* carried = World::Create("Dragged", Utils::GetRootCanvas(*Owner())->Owner())->AddComponent<Image>();
    carried->sprite = sprite;
    carried->color = color;
    carried->keepsAspect = keepsAspect;
    carried->sizeDelta = Size();
    Utils::SetUIWorldPos(*carried, PlaceOf(finger));
    copy = carried;
    alpha = 0;
    if (current.begin) current.begin();
}

void UIDragItem::Move(PointerEvent event) {
    if (!copy || event.finger != finger) return;
    Utils::SetUIWorldPos(*copy, PlaceOf(finger));
    if (current.move) current.move(PlaceOf(finger));
}

void UIDragItem::End(PointerEvent event) {
    if (!copy || event.finger != finger) return;
    const Vector2 place = PlaceOf(finger);
    PutBack();
    current.end(place);
}

void UIDragItem::OnDisable() {
    if (!copy) return;
    PutBack();
    if (current.cancel) current.cancel();
}

void UIDragItem::PutBack() {
    World::Destroy(copy->Owner());
    copy = nullptr;
    alpha = 1;
}

}  // namespace vobrk
