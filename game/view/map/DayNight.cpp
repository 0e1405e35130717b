#include "game/view/map/DayNight.h"

#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "engine/view/parts/Camera.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/view/characters/AnimatorParamName.h"

namespace vobrk {

namespace {

class BaseDayNightAnimatorController : public Component, public IDayNight {
public:
    void OnDay() override { Show(1); }
    void OnNight() override { Show(2); }

private:
    void Show(int look) {
        auto* data = GetComponent<SerializeData>();
        auto* animator = data ? data->FindObj<Animator>("Animator") : nullptr;
        if (!animator) animator = GetComponent<Animator>();
        if (animator) animator->SetInteger(AnimatorParamName::dayNightParam, look);
    }
};
const Kinds<Component>::Of<BaseDayNightAnimatorController> animatorController;

// These two may only be on objects that the simulation doesn't need, since it ignores objects that are
// switched off.
struct DayActiveController : Component, IDayNight {
    void OnDay() override { Owner()->SetActive(true); }
    void OnNight() override { Owner()->SetActive(false); }
};
const Kinds<Component>::Of<DayActiveController> dayActive;

struct NightActiveController : Component, IDayNight {
    void OnDay() override { Owner()->SetActive(false); }
    void OnNight() override { Owner()->SetActive(true); }
};
const Kinds<Component>::Of<NightActiveController> nightActive;

class DayNightCameraBackGroundColor : public Component, public IDayNight {
public:
    void OnDay() override { GetComponent<Camera>()->background = day; }
    void OnNight() override { GetComponent<Camera>()->background = night; }

protected:
    void ReadFields(FieldReader& reader) override {
        ReadColor(reader, "day", day);
        ReadColor(reader, "night", night);
    }

private:
    Color day, night;
};
const Kinds<Component>::Of<DayNightCameraBackGroundColor> backGround;

// The town and all battle scenes begin with their look.
struct DayNightOfScene : SceneCompanion {
    void Awake(CustomLockvaneManager&) override { DayNightManager::SetDayNight(); }
};
const Kinds<SceneCompanion>::Of<DayNightOfScene> dayNight;

}  // namespace

void DayNightManager::ForceSetNight() {
    for (auto* part : World::FindComponents<IDayNight>(true)) part->OnNight();
}

void DayNightManager::ForceSetDay() {
    for (auto* part : World::FindComponents<IDayNight>(true)) part->OnDay();
}

}  // namespace vobrk
