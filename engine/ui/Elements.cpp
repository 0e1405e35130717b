#include "engine/ui/Elements.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Flow.h"
#include "engine/ui/InputField.h"
#include "engine/ui/NamedSprite.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {

constexpr float columnHeight = 560;

bool EndsWith(std::string_view name, std::initializer_list<std::string_view> ends) {
    return std::any_of(ends.begin(), ends.end(),
                       [&](auto end) { return name.size() > end.size() && name.ends_with(end); });
}

// How a widget looks that nobody has dressed: its kind and name must do.
void Dress(Widget& widget, const std::string& name) {
    if (dynamic_cast<Button*>(&widget)) {
        widget.sizeDelta = {190, 52};
        widget.color = {0.25f, 0.42f, 0.62f, 1};
        widget.text = name.ends_with("Btn") ? name.substr(0, name.size() - 3) : name;
        widget.style.align = TextAlign::Center;
    } else if (dynamic_cast<InputField*>(&widget)) {
        widget.sizeDelta = {340, 48};
    } else if (dynamic_cast<Toggle*>(&widget)) {
        widget.sizeDelta = {44, 44};
    } else if (dynamic_cast<Slider*>(&widget)) {
        widget.sizeDelta = {300, 28};
    } else if (dynamic_cast<ScrollRect*>(&widget)) {
        widget.sizeDelta = {420, 200};
    } else if (dynamic_cast<Image*>(&widget)) {
        widget.sizeDelta = {80, 80};
        widget.sprite = NamedSprite(name);
    } else if (dynamic_cast<Label*>(&widget)) {
        widget.sizeDelta = {340, 34};
        widget.arrange = [&widget] { widget.sizeDelta.y = std::max(34.0f, widget.PreferredHeight()); };
    } else {
        widget.Owner()->AddComponent<Flow>();
    }
}

}  // namespace

ElementBase::ElementBase(Elements& owner, std::string name) : name(std::move(name)) {
    owner.list.push_back(this);
}

SceneObject* ElementBase::Object() const { return widget ? widget->Owner() : nullptr; }

SceneObject* CloneWidget(SceneObject& original) {
    if (SceneObject* clone = World::InstantiateLike(&original)) return clone;
    SceneObject* clone = World::Create(original.name + "(Clone)", original.Parent());
    auto* widget = clone->AddComponent<Widget>();
    widget->sizeDelta = original.GetComponent<Widget>()->sizeDelta;
    clone->AddComponent<Flow>();
    return clone;
}

void Elements::BindElements(SceneObject* newRoot) {
    root = newRoot;
    for (ElementBase* element : list) {
        size_t slash = element->name.find('/');
        std::string first = element->name.substr(0, slash);
        SceneObject* object = FindBelow(*newRoot, first);
        bool isNew = !object;
        if (!object) object = MakePlace(first);
        if (slash != std::string::npos) {
            std::string rest = element->name.substr(slash + 1);
            SceneObject* below = object->Find(rest);
            isNew = !below;
            object = below ? below : World::Create(rest.substr(rest.rfind('/') + 1), object);
        }
        Widget* widget = object->GetComponent<Widget>();
        if (!widget) {
            widget = element->AddTo(*object);
            if (isNew) Dress(*widget, object->name);
        }
        if (!element->Fits(*widget)) {
            throw std::runtime_error(newRoot->name + ": the widget " + element->name + " is of another kind");
        }
        element->widget = widget;
    }
    for (ElementBase* element : list) element->OnBound();
}

SceneObject* Elements::FindBelow(const SceneObject& object, std::string_view name) const {
    for (int i = 0; i < object.ChildCount(); i++) {
        SceneObject* child = object.Child(i);
        if (child->name == name) return child;
    }
    for (int i = 0; i < object.ChildCount(); i++) {
        if (SceneObject* found = FindBelow(*object.Child(i), name)) return found;
    }
    return nullptr;
}

SceneObject* Elements::MakePlace(const std::string& name) {
    // A group takes the elements after it that share its stem, so that hiding it hides them.
    for (size_t i = list.size(); i-- > 0;) {
        const std::string& group = list[i]->name;
        SceneObject* object = list[i]->Object();
        if (!object || !EndsWith(group, {"Obj", "Group", "BG"})) continue;
        std::string stem = group.substr(0, group.size() - (group.ends_with("Group") ? 5
                                                           : group.ends_with("Obj") ? 3
                                                                                    : 2));
        if (name != group && name.starts_with(stem) && object->GetComponent<Flow>())
            return World::Create(name, object);
    }
    return World::Create(name, Plate());
}

SceneObject* Elements::Plate() {
    if (!plate) {
        plate = root->GetComponent<Flow>() ? root.Get() : World::Create("Plate", root.Get());
        if (plate == root.Get()) return plate.Get();
        auto* widget = plate->AddComponent<Box>();
        widget->showsPicture = widget->catchesPointer = true;
        widget->color = {0.09f, 0.1f, 0.14f, 0.94f};
        auto* flow = plate->AddComponent<Flow>();
        flow->limit = columnHeight;
        flow->padding = 24;
        // Whatever the number of columns, all of it stays on the screen.
        widget->arrange = [widget, inner = widget->arrange] {
            inner();
            float fit = std::min({1.0f, Widget::DesignSize.x * 0.97f / widget->sizeDelta.x,
                                  Widget::DesignSize.y * 0.97f / widget->sizeDelta.y});
            widget->Owner()->localScale = {fit, fit};
        };
    }
    return plate.Get();
}

}  // namespace vobrk
