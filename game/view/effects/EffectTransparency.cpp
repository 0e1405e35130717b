#include "game/view/effects/EffectTransparency.h"

#include <algorithm>

#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/view/map/SpriteSortingLayer.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<EffectTransparency> registered;

// In percent.
struct Shown {
    int selfSkillEffectTransparency = 100, othersSkillEffectTransparency = 100;
};
Kept<Shown> shown{Lifetime::Process};

}  // namespace

void EffectTransparency::ReadSettings() {
    using Key = PlayerPrefsKey;
    int& self = shown->selfSkillEffectTransparency;
    int& others = shown->othersSkillEffectTransparency;
    const int mode = PlayerPrefsManager::GetPlayerPrefs<int>(Key::PlayerEffectShow, 0);
    if (mode == 3) {
        self = PlayerPrefsManager::GetPlayerPrefs<int>(Key::selfEffectTransparency, 100);
        others = PlayerPrefsManager::GetPlayerPrefs<int>(Key::othersEffectTransparency, 100);
    } else {
        self = mode == 2 ? 0 : 100;
        others = mode == 1 || mode == 2 ? 0 : 100;
    }
}

void EffectTransparency::ShowAndHideEffect(const PropertyHolder* holder, const SceneObject& effect) {
    auto* transparency = effect.GetComponent<EffectTransparency>();
    if (!transparency || !holder) return;
    if (!holder->isPlayer()) {
        const int master = holder->FollowTargetIndex();
        if (master < 1 || master > 99) return transparency->AddOrder();
        holder = PropertyManager::Instance()->GetHolder(master);
        if (!holder) return;
    }
    transparency->SetTransparency(holder->isLocalPlayer() ? shown->selfSkillEffectTransparency
                                                          : shown->othersSkillEffectTransparency);
}

void EffectTransparency::ReadFields(FieldReader& reader) { reader.Read("minTransparency", minTransparency); }

void EffectTransparency::Awake() {
    for (auto* renderer : Owner()->GetComponentsInChildren<SpriteRenderer>(true)) {
        parts.push_back({renderer, renderer->color.a, renderer->sortingLayer});
    }
}

void EffectTransparency::ResetObj() {
    for (const Part& part : parts) {
        if (!part.renderer) continue;
        part.renderer->color.a = part.alpha;
        part.renderer->sortingLayer = part.layer;
    }
}

void EffectTransparency::SetTransparency(int transparency) {
    const int percent = std::max(minTransparency, transparency);
    if (percent == 0) return Owner()->SetActive(false);
    for (const Part& part : parts) {
        if (part.renderer) part.renderer->color.a = part.alpha * static_cast<float>(percent) / 100;
    }
}

void EffectTransparency::AddOrder() {
    using enum SpriteSortingLayer;
    for (const Part& part : parts) {
        if (part.renderer && SpriteSortingLayerUtil::GetSpriteSortingLayer(*part.renderer) == Effect2) {
            SpriteSortingLayerUtil::SetSpriteSortingLayer(*part.renderer, Effect3);
        }
    }
}

}  // namespace vobrk
