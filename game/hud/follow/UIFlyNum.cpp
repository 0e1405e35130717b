#include "game/hud/follow/UIFlyNum.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/base/LocalRandom.h"
#include "engine/ui/Widget.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<UIFlyText> registered;

constexpr float seconds = 1.2f;

// Rises 35, jumps to 70, and settles at 35.
float HeightAfter(float share) {
    const float time = share * seconds;
    if (time < 0.4f) return 35 * Eased(Ease::InQuad, time / 0.4f);
    if (time < 0.7f) return 35 + 35 * (time - 0.4f) / 0.3f;
    return 70 - 35 * (time - 0.7f) / 0.5f;
}

}  // namespace

void UIFlyText::ReadFields(FieldReader& reader) {
    reader.Read("flying", cloneObjPathName);
    reader.Read("maxText", maxText);
}

SceneObject* UIFlyText::FlyText(const std::string& text) {
    if (static_cast<int>(usingTextSequence.size()) > maxText) return nullptr;
    SceneObject* object = ViewObjects::LoadSyncAndInstantiate(cloneObjPathName, {}, 0, gameObjectType);
    if (!object) return nullptr;
    object->SetParent(Owner(), false);
    auto* label = object->GetComponent<Widget>();
    label->text = text;
    const auto drift = static_cast<float>(LocalRandom::Range(-100, 100));
    auto move = [label = Ref(label), drift](float share) {
        if (!label) return;
        label->anchoredPosition = {drift * share, HeightAfter(share)};
        label->alpha = std::min((1 - share) * 4, 1.0f);
    };
    move(0);
    TweenPtr tween = Tween::Share(label, seconds, move);
    tween->SetEase(Ease::Linear);
    tween->OnComplete([self = Ref(this), object = Ref(object)] {
        if (self) self->Land(object.Get());
    });
    usingTextSequence.push_back({object, tween});
    return object;
}

void UIFlyText::Land(SceneObject* object) {
    std::erase_if(usingTextSequence, [&](const Flight& flight) { return flight.object == object; });
    ViewObjects::ReturnGameObject(object);
}

void UIFlyText::ResetObj() {
    for (Flight& flight : std::exchange(usingTextSequence, {})) {
        flight.tween->Kill();
        ViewObjects::ReturnGameObject(flight.object.Get());
    }
}

}  // namespace vobrk
