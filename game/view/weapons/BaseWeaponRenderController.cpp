#include "game/view/weapons/BaseWeaponRenderController.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/ui/parts/GlidroAnimation.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/core/EventName.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"
#include "game/view/effects/Materials.h"
#include "game/view/map/SpriteHeightSystem.h"
#include "game/view/weapons/BaseBulletRenderController.h"

namespace vobrk {

static const Kinds<Component>::Of<BaseWeaponRenderController> registered;

void BaseWeaponRenderController::ReadFields(FieldReader& reader) {
    reader.Read("render", renderTra);
    reader.Read("render2", renderTra2);
    reader.Read("knife", knifeRenderTra);
    reader.Read("dead", characterDeadRenderTra);
    reader.Read("deadFall", fall);
    reader.Read("deadSprite", tumble);
    reader.Read("isOnlyTwoSide", isOnlyTwoSide);
    reader.Read("skillAnimatorTime", skillAnimatorTime);
}

void BaseWeaponRenderController::Awake() {
    weapon = GetComponent<BaseWeapon>();
    if (!renderTra) renderTra = Owner()->Find("Render");
    if (knifeRenderTra) knifeAngle = std::exchange(knifeRenderTra->localRotation, 0.0f);
    weaponSpriteSortingLayer = Owner()->GetComponentInChildren<SpriteRendererSortingLayer>(true);
    if (!weaponSpriteSortingLayer) return;
    const SceneObject* sprite = weaponSpriteSortingLayer->Owner();
    weaponSpriteLocalPos = sprite->localPosition;
    weaponSpriteLocalRot = sprite->localRotation;
    weaponSpriteParent = sprite->Parent();
    SetDeadDisplay();
}

void BaseWeaponRenderController::OnSyncedStart() {
    const SkillContainer& attack = *weapon->skillContainer;
    const auto fire = Listener<bool, int>([this](bool isCharged, int index) { OnFire(isCharged, index); });
    AddListener(attack.NameOf(EventName::GameEvent::OnSkillContainerUse), fire);
    // A skill that a combo puts in its place has no row. So its event has only the weapon's name.
    if (!weapon->skillHolder->row->SkillComboName.empty())
        AddListener(Text("{0}{1}", EventName::GameEvent::OnSkillContainerUse, Owner()->name), fire);
    AddListener(Text("{0}{1}{2}", EventName::GameEvent::OnStopAccumlate, Owner()->name, attack.row.Id),
                Listener<>([this] { Stop(); }));
    ListenToCarrier();
}

void BaseWeaponRenderController::Show(bool isShow) {
    renderTra->SetActive(isShow);
    if (renderTra2) renderTra2->SetActive(isShow);
}

void BaseWeaponRenderController::ShowGlow(bool isShow) {
    if (SceneObject* glow = Owner()->Find("Glow")) glow->SetActive(isShow);
}

void BaseWeaponRenderController::PickUp() {
    if (knifeRenderTra) knifeRenderTra->localRotation = knifeAngle;
    ShowGlow(false);
    ListenToCarrier();
}

void BaseWeaponRenderController::Throw() {
    if (knifeRenderTra) knifeRenderTra->localRotation = 0;
    renderTra->localPosition = {};
    ShowGlow(true);
    LeaveCarrier();
}

// --- Its sprites

// Draws the weapon on the same ground as the entity that carries it.
void BaseWeaponRenderController::SetSpriteRenderer() {
    const PropertyHolder* holder = weapon->holder();
    const auto sprites = Owner()->GetComponentsInChildren<SpriteRenderer>(true);
    auto heightsOf = [](const SceneObject* object) {
        return object ? object->GetComponent<SpriteHeightSystem>() : nullptr;
    };
    if (auto* heights = heightsOf(carrier.Get())) heights->RemoveSpriteRenderer(sprites);
    for (SpriteRenderer* sprite : sprites) {  // the last carrier may have been hidden or hit
        sprite->SetEnabled(true);
        Materials::Set(*sprite, "");
    }
    carrier = holder ? holder->Owner() : nullptr;
    if (auto* heights = heightsOf(carrier.Get())) heights->AddSpriteRenderer(sprites);
    if (!weaponSpriteSortingLayer) return;
    if (!holder) weaponSpriteSortingLayer->SetReference(static_cast<SceneObject*>(nullptr), 0);
    weaponSpriteSortingLayer->SetIsStatic(!holder);
}

SpriteRendererSortingLayer* BaseWeaponRenderController::GetWeaponSpriteSortingLayer() {
    if (weaponSpriteSortingLayer && !saveData) saveData.emplace().Save(*weaponSpriteSortingLayer);
    return weaponSpriteSortingLayer;
}

void BaseWeaponRenderController::RevertWeaponSortingLayer() {
    if (!saveData) return;
    SceneObject* sprite = weaponSpriteSortingLayer->Owner();
    sprite->SetParent(weaponSpriteParent, false);
    sprite->localPosition = weaponSpriteLocalPos;
    sprite->localRotation = weaponSpriteLocalRot;
    std::exchange(saveData, std::nullopt)->SetLayer(*weaponSpriteSortingLayer);
}

// --- With its carrier's body

// Works only after the weapon's start, since its skills have no events before that.
void BaseWeaponRenderController::ListenToCarrier() {
    LeaveCarrier();
    auto* body = carrier ? carrier->GetComponent<AnimatorCharacterRenderController>() : nullptr;
    const SkillHolderConfigRow& row = *weapon->skillHolder->row;
    if (!body || weapon->skillContainer->NameOf("").empty()) return;
    for (size_t i = 0; i < row.PlayCharacterSkillAnimation.size(); i++) {
        const SkillContainer& skill = *weapon->skillHolder->skillContainerArray.at(i);
        const std::string& event =
            carrierEventNames.emplace_back(skill.NameOf(EventName::GameEvent::OnSkillContainerUse));
        body->AddWeaponUseListener(event, row.PlayCharacterSkillAnimation[i], skill.row.Id);
    }
}

void BaseWeaponRenderController::LeaveCarrier() {
    auto* body = carrier ? carrier->GetComponent<AnimatorCharacterRenderController>() : nullptr;
    for (const std::string& event : std::exchange(carrierEventNames, {})) {
        if (body) body->ClearWeaponUseListener(event);
    }
}

// --- For its kinds

void BaseWeaponRenderController::Listen(std::string_view eventName, std::function<void()> show) {
    AddListener(eventName, Listener<>([show = std::move(show)] {
                    if (!LockvaneManager::IsReconnecting()) show();
                }));
}

bool BaseWeaponRenderController::isCanAccumlate() const { return weapon->skillContainer->accumlateTime > 0; }

float BaseWeaponRenderController::SwingTime(float delay) const {
    return AnimationTime(skillAnimatorTime, weapon->attackInterval(), delay);
}

float BaseWeaponRenderController::AnimationTime(float wanted, FP attackInterval, float delay) {
    constexpr float Gap = 0.02f, Shortest = 0.05f;
    const float interval = attackInterval.AsFloat() - Gap - delay;
    const bool isShorter = wanted != 0 && (wanted < interval || interval <= 0);
    return std::max(isShorter ? wanted : interval, Shortest);
}

void BaseWeaponRenderController::Fit(GlidroSequence& sequence, float seconds) {
    float sum = 0;
    for (const GlidroAnimation* step : sequence.animations()) sum += step->duration;
    for (GlidroAnimation* step : sequence.animations()) step->duration *= sum > 0 ? seconds / sum : 0;
    sequence.setAutoSkill = false;
    sequence.KillSequnce(true);
}

void BaseWeaponRenderController::BackToRest(GlidroSequence& sequence) {
    sequence.KillSequnce(false);
    for (GlidroAnimation* step : sequence.animations()) step->Kill(false);
    sequence.Owner()->localPosition = {};
    sequence.Owner()->localRotation = 0;
}

}  // namespace vobrk
