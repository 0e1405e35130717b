#include "engine/ui/RecyclingList.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/ui/Elements.h"
#include "engine/ui/Flow.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<RecyclingList> registered;
}

void RecyclingList::ReadFields(FieldReader& reader) {
    ScrollRect::ReadFields(reader);
    reader.Read("columns", columns);
    reader.Read("spacing", spacing);
}

void RecyclingList::SetItemCount(int newCount, Provider newProvider, bool resetScroll) {
    TakeBack(0, -1);
    count = newCount;
    provider = std::move(newProvider);
    knowsHeight = knowsHeight && !heights.empty();
    heights.assign(Lines(), knowsHeight ? heights[0] : 100);
    MeasureFrom(0);
    if (resetScroll) SetNormalizedPosition({0, 1});
}

void RecyclingList::RefreshShown() { TakeBack(0, -1); }

void RecyclingList::GoTo(int index) {
    if (index >= 0 && index < count) Content()->anchoredPosition.y = tops[index / columns];
}

Widget* RecyclingList::ShownItem(int index) const {
    for (const Item& item : shown) {
        if (item.index == index) return item.widget.Get();
    }
    return nullptr;
}

Widget* RecyclingList::NewItem(const std::string& templateName) {
    takenFrom = templateName;
    auto free = std::find_if(spare.begin(), spare.end(),
                             [&](auto& item) { return item.templateName == templateName; });
    Widget* widget = nullptr;
    if (free != spare.end()) {
        widget = free->widget.Get();
        spare.erase(free);
    }
    if (!widget) {
        SceneObject* original = Content()->Owner()->Find(templateName);
        if (!original) {
            original = World::Create(templateName, Content()->Owner());
            original->AddComponent<Widget>();
            original->AddComponent<Flow>();
        }
        original->SetActive(false);
        SceneObject* made = CloneWidget(*original);
        widget = made->GetComponent<Widget>();
    }
    widget->SetActive(true);
    taken = widget;
    return widget;
}

void RecyclingList::MeasureFrom(int line) {
    tops.resize(heights.size() + 1);
    for (size_t i = line; i < heights.size(); i++) tops[i + 1] = tops[i] + heights[i] + spacing.y;
    Content()->sizeDelta.y = heights.empty() ? 0 : tops.back() - spacing.y;
}

int RecyclingList::LineAt(float y) const {
    auto after = std::upper_bound(tops.begin(), tops.end(), y);
    return std::clamp(static_cast<int>(after - tops.begin()) - 1, 0, std::max(0, Lines() - 1));
}

void RecyclingList::TakeBack(int firstLine, int lastLine) {
    std::erase_if(shown, [&](Item& item) {
        int line = item.index / columns;
        if (line >= firstLine && line <= lastLine) return false;
        if (item.widget) {
            item.widget->SetActive(false);
            spare.push_back(std::move(item));
        }
        return true;
    });
}

// An item that fails leaves its place empty and is asked for again once it comes back into view.
void RecyclingList::Ask(int index) {
    taken = nullptr;
    Widget* item = nullptr;
    Contained("list item", [&] { item = provider(*this, index); });
    shown.push_back({index, item, takenFrom});
    if (item) return item->ArrangeNow();  // it may fit its own content
    if (!taken) return;
    taken->SetActive(false);
    spare.push_back({index, taken, takenFrom});
}

void RecyclingList::ShowLine(int line) {
    int first = line * columns, end = std::min(count, first + columns);
    float height = 0;
    for (int index = first; index < end; index++) {
        if (std::none_of(shown.begin(), shown.end(), [&](auto& item) { return item.index == index; }))
            Ask(index);
        if (Widget* item = ShownItem(index)) height = std::max(height, item->Size().y);
    }
    if (height > 0 && !knowsHeight) {  // the best guess for all others
        std::fill(heights.begin(), heights.end(), height);
        knowsHeight = true;
        MeasureFrom(0);
    } else if (height > 0 && height != heights[line]) {
        heights[line] = height;
        MeasureFrom(line);
    }
    float x = 0, width = 0;
    for (int index = first; index < end; index++, x += width + spacing.x) {
        Widget* item = ShownItem(index);
        if (!item) continue;
        width = item->Size().x;
        item->SetRect(x, tops[line], width, item->Size().y);
    }
}

void RecyclingList::Arrange() {
    ScrollRect::Arrange();
    if (count == 0 || !provider) return;
    float top = Content()->anchoredPosition.y, bottom = top + Size().y;
    int first = LineAt(top);
    TakeBack(first, LineAt(bottom));
    for (int line = first; line < Lines() && tops[line] < bottom; line++) ShowLine(line);
}

}  // namespace vobrk
