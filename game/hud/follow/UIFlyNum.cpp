#include "game/hud/follow/UIFlyNum.h"

#include <cmath>
#include <utility>

#include "engine/base/Kinds.h"
#include "engine/ui/Widget.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/world/FieldReader.h"
#include "game/battle/damage/Health.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<UIFlyText> text;
const Kinds<Component>::Of<UIFlyNum> num;
const Kinds<Component>::Of<UIFlyDamgeNormalNum> damgeNormalNum;
const Kinds<Component>::Of<UIFlyDamgeCritNum> damgeCritNum;
}  // namespace

void UIFlyText::ReadFields(FieldReader& reader) {
    reader.Read("flying", cloneObjPathName);
    reader.Read("maxText", maxText);
}

void UIFlyText::FlyText(const std::string& text, const SequenceAddition& sequenceAddition) {
    if (std::ssize(usingTextSequence) > maxText) return;
    SceneObject* object = ViewObjects::LoadSyncAndInstantiate(cloneObjPathName, {}, 0, gameObjectType);
    if (!object) return;
    object->SetParent(Owner(), false);
    auto* label = object->GetComponent<Widget>();
    label->text = text;
    label->anchoredPosition = FreePlaceFor(*label);
    label->alpha = 1;
    auto* animation = object->GetComponent<GlidroSequence>();
    animation->Play();
    Tween& sequence = *animation->sequence;
    if (sequenceAddition) sequenceAddition(*label, sequence);
    sequence.OnComplete([self = Ref(this), object] {
        if (self) self->Land(object);
    });
    usingTextSequence.emplace_back(object);
}

// Finds a place beside or below the texts that have just begun to fly from here, so that no text covers
// another.
Vector2 UIFlyText::FreePlaceFor(const Widget& label) const {
    const float height = label.style.size, width = label.PreferredWidth() + height / 2;
    auto isFree = [&](Vector2 place) {
        for (int i = 0; i < Owner()->ChildCount(); i++) {
            const auto* other = Owner()->Child(i)->GetComponent<Widget>();
            if (!other || other == &label || !other->Owner()->IsActive()) continue;
            const Vector2 apart = other->anchoredPosition - place;
            const float least = (other->PreferredWidth() + height / 2 + width) / 2;
            if (std::abs(apart.x) < least && std::abs(apart.y) < height) return false;
        }
        return true;
    };
    Vector2 place;
    for (;; place.y -= height) {
        for (float side : {0.0f, 1.0f, -1.0f, 2.0f, -2.0f}) {
            place.x = side * width;
            if (isFree(place)) return place;
        }
    }
}

void UIFlyText::Land(SceneObject* object) {
    std::erase(usingTextSequence, Ref(object));
    ViewObjects::ReturnGameObject(object);
}

void UIFlyText::ResetObj() {
    for (const auto& object : std::exchange(usingTextSequence, {})) {
        if (!object) continue;
        object->GetComponent<GlidroSequence>()->KillSequnce(false);
        ViewObjects::ReturnGameObject(object.Get());
    }
}

std::string UIFlyNum::TextOf(int num) const { return std::to_string(num); }
std::string UIFlyDamgeCritNum::TextOf(int num) const { return Text("+{0}", num); }
std::string UIFlyDamgeNormalNum::TextOf(int num) const {
    return num == CharacterHealth::Dodged ? "MISS" : std::to_string(num);
}

}  // namespace vobrk
