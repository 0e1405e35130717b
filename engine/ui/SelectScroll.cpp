#include "engine/ui/SelectScroll.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SelectScroll> registered;

int Around(int index, int count) { return ((index % count) + count) % count; }

}  // namespace

void SelectScroll::ReadFields(FieldReader& reader) {
    Widget::ReadFields(reader);
    reader.Read("isVertical", isVertical);
    reader.Read("displayNumber", displayNumber);
    reader.Read("itemSpace", itemSpace);
    reader.Read("moveSmooth", moveSmooth);
    reader.Read("dragSpeed", dragSpeed);
    reader.Read("maxSpeed", maxSpeed);
    reader.Read("deceleration", deceleration);
    reader.Read("scaleMultiplying", scaleMultiplying);
    reader.Read("alphaMultiplying", alphaMultiplying);
}

void SelectScroll::Awake() {
    (isVertical ? dragsSideways : dragsUpright) = false;
    onBeginDrag.Add(Listener<PointerEvent>([this](PointerEvent) { Start(true); }));
    onDrag.Add(Listener<PointerEvent>([this](PointerEvent event) {
        const float way = (isVertical ? event.moved.y : event.moved.x) * dragSpeed;
        curSpeed = std::clamp(way * 0.2f, -maxSpeed, maxSpeed);
        strip += way;
    }));
    onEndDrag.Add(Listener<PointerEvent>([this](PointerEvent) { isDrag = false; }));
}

void SelectScroll::Init(std::vector<ItemInfo> infos) {
    itemInfos = std::move(infos);
    SceneObject& model = *Owner()->Find("Item");
    model.SetActive(false);
    while (std::ssize(items) < displayNumber) {
        const int slot = static_cast<int>(items.size());
        items.push_back(std::make_unique<Slot>());
        items.back()->BindElements(CloneWidget(model));
        items.back()->SetClick([this, slot] {
            Start(false);
            selected = strip - PlaceOf(slot);
        });
    }
    for (auto& item : items) item->SetActive(!itemInfos.empty());
    strip = curSpeed = 0;
    selected.reset();
    isDrag = false;
    aligned = itemInfos.empty();
    if (!aligned) PlaceItems();
}

void SelectScroll::Start(bool drags) {
    isDrag = drags;
    aligned = false;
    curSpeed = 0;
    selected.reset();
    if (OnMoveStart) OnMoveStart();
}

void SelectScroll::Update() {
    if (aligned || itemInfos.empty()) return;
    if (!isDrag && std::abs(curSpeed) > dragSpeed * moveSmooth) {
        strip += curSpeed;
        const float loss = dragSpeed * deceleration * static_cast<float>(World::Time().delta);
        curSpeed = std::copysign(std::max(0.0f, std::abs(curSpeed) - loss), curSpeed);
    } else if (!isDrag) {
        Snap();
    }
    PlaceItems();
    if (!aligned) return;
    SelectAction.Raise("SelectAction", itemInfos[curInfoIndex]);
    if (OnMoveEnd) OnMoveEnd();
}

void SelectScroll::Snap() {
    const float goal = selected.value_or(std::round(strip / itemSpace) * itemSpace);
    strip += (goal - strip) * std::clamp(moveSmooth / 10, 0.0f, 1.0f);
    aligned = std::abs(strip - goal) < 0.1f;
    if (aligned) strip = goal;
}

// A slot's distance from the middle. Slots keep their places when the ring turns by whole steps: they show
// the next things instead.
float SelectScroll::PlaceOf(int slot) const {
    const float steps = std::round(strip / itemSpace);
    return itemSpace * (static_cast<float>(slot - displayNumber / 2) - steps) + strip;
}

void SelectScroll::PlaceItems() {
    const int offset = static_cast<int>(std::round(strip / itemSpace));
    const int count = static_cast<int>(itemInfos.size());
    for (int i = 0; i < std::ssize(items); i++) {
        Slot& item = *items[i];
        const int info = Around(i - displayNumber / 2 - offset, count);
        item.image->SetSprite(itemInfos[info].sprite);
        item.nameText->text = itemInfos[info].name;

        Widget& box = *item.Root()->GetComponent<Widget>();
        const float place = PlaceOf(i), distance = std::abs(place) / 1000;
        box.anchorMin = box.anchorMax = box.pivot = {0.5f, 0.5f};
        box.anchoredPosition = isVertical ? Vector2{0, place} : Vector2{place, 0};
        const float scale = std::max(0.0f, 1 - distance * scaleMultiplying);
        item.Root()->localScale = {scale, scale};
        box.alpha = std::max(0.0f, 1 - distance * alphaMultiplying);
    }
    curInfoIndex = Around(-offset, count);
}

}  // namespace vobrk
