#include "engine/ui/DefaultLayout.h"

#include <algorithm>

#include "engine/ui/Flow.h"
#include "engine/ui/InputField.h"
#include "engine/ui/MyDropdown.h"
#include "engine/ui/Notification.h"
#include "engine/ui/ScrollRect.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

constexpr float columnHeight = 560, header = 56, margin = 24, narrowestPlate = 360;
constexpr Vector2 largestRest{1200, 620}, largestList{640, 420};
constexpr Color plateColor{0.13f, 0.15f, 0.22f, 1}, buttonColor{0.25f, 0.42f, 0.62f, 1};

std::string Lower(std::string text) {
    for (char& letter : text) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return text;
}
bool IsTitle(const std::string& name) { return Lower(name).starts_with("title"); }

// Follows a text that code changes, within limits.
void SizeToText(Widget& widget, float margin, Vector2 least, float widest) {
    widget.arrange = [&widget, margin, least, widest, last = std::string("?")]() mutable {
        if (widget.text == last) return;
        last = widget.text;
        widget.sizeDelta.x = std::clamp(widget.PreferredWidth() + margin, least.x, widest);
        widget.sizeDelta.y = std::max(least.y, widget.PreferredHeight());
    };
}

SceneObject* MakePlate(SceneObject& root) {
    auto* plate = World::Create("Plate", &root)->AddComponent<Box>();
    DefaultLayout::Paint(*plate, "Panels/plate", plateColor);
    plate->catchesPointer = true;
    auto* rest = World::Create("Rest", plate->Owner())->AddComponent<Box>();
    auto* flow = rest->Owner()->AddComponent<Flow>();
    flow->limit = columnHeight;
    flow->largest = largestRest;  // all columns stay on the screen, however many there are
    rest->pivot = {0, 1};
    plate->arrange = [plate, rest] {
        float top = plate->Owner()->ChildCount() > 1 ? header : margin;
        rest->ArrangeNow();
        rest->SetRect(margin, top, rest->sizeDelta.x, rest->sizeDelta.y);
        Vector2 size = rest->sizeDelta * rest->Owner()->localScale;
        plate->sizeDelta = {std::max(narrowestPlate, size.x + 2 * margin), size.y + top + margin};
    };
    return rest->Owner();
}

SceneObject* FindRest(const SceneObject& object) {
    for (int i = 0; i < object.ChildCount(); i++) {
        SceneObject* child = object.Child(i);
        if (child->name == "Rest" && child->GetComponent<Flow>()) return child;
        if (SceneObject* found = FindRest(*child)) return found;
    }
    return nullptr;
}

}  // namespace

bool DefaultLayout::IsCloseButton(const std::string& name) { return Lower(name) == "closebtn"; }

SceneObject* DefaultLayout::PlaceFor(SceneObject& root, const std::string& name) {
    if (root.GetComponent<Flow>()) return &root;
    SceneObject* rest = FindRest(root);
    if (!rest && root.ChildCount() == 0 && root.GetComponent<Notification>()) rest = MakePlate(root);
    if (!rest) return LeaveOut(root, name);
    if (!IsCloseButton(name) && !IsTitle(name)) return rest;
    SceneObject* above = rest->Parent();
    if (SceneObject* bar = above->Find("Top")) return bar;
    return above->name == "Plate" ? above : rest;
}

// If the layout has left a group empty, it doesn't use it, so nothing is missing there.
SceneObject* DefaultLayout::LeaveOut(SceneObject& parent, const std::string& name) {
    SceneObject* place = parent.Find("Left out");
    bool isEmpty = parent.ChildCount() == (place ? 1 : 0);
    if (!isEmpty) Log::Error("the layout of {0} has no {1}", parent.name, name);
    if (!place) place = World::Create("Left out", &parent);
    place->SetActive(false);
    return place;
}

void DefaultLayout::MakeRoom(SceneObject& page) {
    if (page.ChildCount() > 0 || page.GetComponent<Flow>()) return;
    auto* flow = page.AddComponent<Flow>();
    flow->limit = page.GetComponent<Widget>()->Size().y;
    flow->fits = false;
}

SceneObject* DefaultLayout::MakeList(SceneObject& parent, const std::string& name) {
    auto* list = World::Create(name + " List", &parent)->AddComponent<ScrollRect>();
    Widget* content = list->Content();
    auto* flow = content->Owner()->AddComponent<Flow>();
    flow->way = Flow::Way::Row;
    flow->limit = largestList.x;
    list->arrange = [list, content] {
        content->ArrangeNow();
        list->sizeDelta = {content->sizeDelta.x, std::min(content->sizeDelta.y, largestList.y)};
    };
    return content->Owner();
}

void DefaultLayout::Paint(Widget& widget, const char* path, Color plain) {
    auto sprite = SpriteAtlas::Find(path);
    widget.showsPicture = true;
    widget.sprite = sprite->sheet ? sprite : nullptr;
    widget.color = sprite->sheet ? Color{} : plain;
    widget.mode = SpriteMode::Sliced;
}

void DefaultLayout::Dress(Widget& widget) {
    const std::string& name = widget.Owner()->name;
    widget.style.size = 20;
    if (IsCloseButton(name)) {
        Paint(widget, "Panels/cross", buttonColor);
        widget.mode = SpriteMode::Simple;
        if (!widget.sprite) widget.text = "X";
        widget.style.align = TextAlign::Center;
        widget.sizeDelta = {44, 44};
        widget.anchorMin = widget.anchorMax = {1, 1};
        widget.anchoredPosition = {-30, -30};
    } else if (dynamic_cast<Button*>(&widget)) {
        Paint(widget, "Panels/button", buttonColor);
        widget.text = Lower(name).ends_with("btn") ? name.substr(0, name.size() - 3) : name;
        widget.style.align = TextAlign::Center;
        SizeToText(widget, 28, {110, 44}, 260);
    } else if (dynamic_cast<InputField*>(&widget)) {
        Paint(widget, "Panels/field", widget.color);
        widget.sizeDelta = {300, 44};
    } else if (dynamic_cast<MyDropdown*>(&widget)) {
        Paint(widget, "Panels/button_quiet", widget.color);
        widget.sizeDelta = {180, 40};
    } else if (auto* toggle = dynamic_cast<Toggle*>(&widget)) {
        Paint(widget, "Panels/switch", widget.color);
        widget.sizeDelta = {40, 40};
        if (!widget.sprite) return;
        widget.sizeDelta = {84, 44};
        toggle->mark = World::Create("On", widget.Owner())->AddComponent<Image>();
        toggle->mark->Fill();
        toggle->mark->SetSprite("Panels/switch_on");
        toggle->SetIsOnWithoutNotify(toggle->IsOn());
    } else if (auto* slider = dynamic_cast<Slider*>(&widget)) {
        Paint(widget, "Panels/bar_back", widget.color);
        if (widget.sprite) slider->SetBar("Panels/bar_gold");
        widget.sizeDelta = {260, 24};
    } else if (dynamic_cast<ScrollRect*>(&widget)) {
        Paint(widget, "Panels/field", plateColor);
        widget.sizeDelta = {420, 240};
    } else if (dynamic_cast<Image*>(&widget)) {
        widget.sizeDelta = {64, 64};
        widget.sprite = SpriteAtlas::Find(name.substr(0, name.rfind("Im")));
    } else if (dynamic_cast<Label*>(&widget)) {
        SizeToText(widget, 1, {40, 26}, 340);
        if (IsTitle(name)) {
            widget.textColor = {1, 0.88f, 0.6f, 1};
            widget.style.size = 26;
            widget.pivot = widget.anchorMin = widget.anchorMax = {0, 1};
            widget.anchoredPosition = {margin, -14};
        }
    } else {
        widget.Owner()->AddComponent<Flow>()->limit = columnHeight / 2;
    }
}

void DefaultLayout::DressItem(SceneObject& item) {
    Paint(*item.GetComponent<Widget>(), "Panels/field", {0.1f, 0.11f, 0.16f, 1});
    auto* flow = item.AddComponent<Flow>();
    flow->limit = columnHeight / 2;
    flow->padding = 10;
    flow->gap = {8, 4};
}

}  // namespace vobrk
