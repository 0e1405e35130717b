#include "engine/base/Kinds.h"
#include "engine/view/parts/ParticleSystem.h"
#include "engine/world/SerializeData.h"
#include "game/battle/Looks.h"
#include "game/core/SerializeDataKey.h"
#include "game/view/effects/EffectTransparency.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

namespace {

// An effect that is shown while a launcher shoots. The launcher's data name it.
class MuzzleEffect : public Component, public ILauncherLook {
    void Awake() override {
        auto* data = GetComponent<SerializeData>();
        const std::string* name = data ? data->FindValue(SerializeDataKey::ParticleEffectKey) : nullptr;
        if (name && !name->empty()) effect = ViewObjects::LoadSyncAndInstantiate(*name);
        if (!effect) return;
        effect->SetParent(Owner(), false);
        effect->SetActive(false);
    }

    void OnShoot(const PropertyHolder* holder, bool isFirst, bool isLast) override {
        auto* particles = effect ? effect->GetComponentInChildren<ParticleSystem>(true) : nullptr;
        if (!particles) return;
        if (isFirst) {
            effect->IsActiveSelf() ? particles->Play() : effect->SetActive(true);
            EffectTransparency::ShowAndHideEffect(holder, *effect);  // the player's settings may hide it
        } else if (isLast) {
            particles->Stop();
        }
    }

    Ref<SceneObject> effect;
};

const Kinds<Component>::Of<MuzzleEffect> registered;

}  // namespace

}  // namespace vobrk
