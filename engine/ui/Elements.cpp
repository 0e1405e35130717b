#include "engine/ui/Elements.h"

#include <algorithm>

#include "engine/ui/DefaultLayout.h"
#include "engine/ui/Flow.h"
#include "engine/ui/RecyclingList.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
bool EndsWith(std::string_view name, std::initializer_list<std::string_view> ends) {
    return std::any_of(ends.begin(), ends.end(),
                       [&](auto end) { return name.size() > end.size() && name.ends_with(end); });
}
std::string_view LastOf(std::string_view path) { return path.substr(path.rfind('/') + 1); }
}  // namespace

template class Element<Box>;
template class Element<Image>;
template class Element<Label>;
template class Element<Button>;

ElementBase::ElementBase(Elements& owner, std::string name) : name(std::move(name)) {
    owner.list.push_back(this);
}

SceneObject* ElementBase::Object() const { return widget ? widget->Owner() : nullptr; }

SceneObject* CloneWidget(SceneObject& original) {
    if (SceneObject* clone = World::InstantiateLike(&original)) return clone;
    SceneObject* clone = World::Create(original.name + "(Clone)", original.Parent());
    clone->AddComponent<Box>()->sizeDelta = original.GetComponent<Widget>()->sizeDelta;
    if (original.GetComponent<Flow>()) DefaultLayout::DressItem(*clone);
    return clone;
}

void Elements::BindElements(SceneObject* newRoot) {
    root = newRoot;
    for (ElementBase* element : list) {
        SceneObject* object = Place(*element);
        Widget* widget = object->GetComponent<Widget>();
        if (!widget) {
            widget = element->AddTo(*object);
            if (made.contains(object)) DefaultLayout::Dress(*widget);
        }
        if (!element->Fits(*widget)) {
            throw std::runtime_error(newRoot->name + ": the widget " + element->name + " is of another kind");
        }
        element->widget = widget;
    }
    made.clear();
    for (ElementBase* element : list) element->OnBound();
}

SceneObject* Elements::Place(const ElementBase& element) {
    size_t slash = element.name.find('/');
    std::string first = element.name.substr(0, slash);
    SceneObject* object = FindBelow(*root, first);
    if (!object) made.insert(object = MakePlace(element, first));
    if (slash == std::string::npos) return object;
    std::string rest = element.name.substr(slash + 1);
    if (SceneObject* below = object->Find(rest)) return below;
    if (!made.contains(object)) object = DefaultLayout::LeaveOut(*object, element.name);
    return *made.insert(World::Create(std::string(LastOf(rest)), object)).first;
}

SceneObject* Elements::FindBelow(const SceneObject& object, std::string_view name) const {
    for (int i = 0; i < object.ChildCount(); i++) {
        SceneObject* child = object.Child(i);
        if (child->name == name) return child;
    }
    for (int i = 0; i < object.ChildCount(); i++) {
        SceneObject* child = object.Child(i);
        if (HoldsItems(*child)) continue;
        if (SceneObject* found = FindBelow(*child, name)) return found;
    }
    return nullptr;
}

// The elements of a list's items belong to the items, even if one has a name that is looked for here.
bool Elements::HoldsItems(const SceneObject& object) const {
    return object.GetComponent<RecyclingList>() || std::any_of(list.begin(), list.end(), [&](auto* element) {
               return element->HasOwnElements() && LastOf(element->name) == object.name;
           });
}

SceneObject* Elements::MakePlace(const ElementBase& element, const std::string& name) {
    SceneObject* parent = GroupFor(name);
    if (!parent) parent = DefaultLayout::PlaceFor(*root, name);
    if (element.IsRepeated() && element.name == name) parent = DefaultLayout::MakeList(*parent, name);
    return World::Create(name, parent);
}

// A group takes the elements after it that share its stem, so that hiding it hides them.
SceneObject* Elements::GroupFor(const std::string& name) const {
    for (size_t i = list.size(); i-- > 0;) {
        const std::string& group = list[i]->name;
        SceneObject* object = list[i]->Object();
        if (!object || !object->GetComponent<Flow>() || !EndsWith(group, {"Obj", "Group", "BG"})) continue;
        size_t ending = group.ends_with("Group") ? 5 : group.ends_with("Obj") ? 3 : 2;
        if (name != group && name.starts_with(group.substr(0, group.size() - ending))) return object;
    }
    return nullptr;
}

Elements::Elements() = default;
Elements::~Elements() = default;

void Elements::SetClick(std::function<void()> call) {
    Root()->GetComponent<Widget>()->SetClick(std::move(call));
}

}  // namespace vobrk
