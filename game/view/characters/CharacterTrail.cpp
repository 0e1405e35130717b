// Effects that go along with an entity or trail behind it.
#include "engine/view/parts/ParticleSystem.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/FollowPlayerHolder.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Properties.h"
#include "game/core/AudioClipManager.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "game/view/effects/ViewObjects.h"
#include "game/view/map/SpriteHeightSystem.h"
#include "game/view/map/SpriteRendererSortingLayer.h"

namespace vobrk {

namespace {

constexpr const char* OriginEffect = "OriginEffect";  // stands for the effect in the entity's row

}  // namespace

void BaseCharacterRenderController::LoadFollowEffect(const PropertyConfigRow& row) {
    if (row.FollowEffect.empty() || propertyHolder->trailEffect.empty()) return;
    UpdateFollowEffect(propertyHolder->trailEffect);
}

void BaseCharacterRenderController::UpdateFollowEffect(const std::string& effectId) {
    if (!propertyHolder->isPlayer()) return;
    propertyHolder->trailEffect = effectId;
    if (TrailSpriteObj && TrailEffectObj) TrailSpriteObj->SetParent(TrailEffectObj.Get());
    ViewObjects::ReturnGameObject(TrailEffectObj.Get());
    TrailSpriteObj = TrailEffectObj = nullptr;
    needStandAnim = false;
    if (effectId == OriginEffect) {
        if (followEffectArray.empty()) CreateFollowEffect(*propertyHolder->propertyConfigRow);
    } else {
        ReturnFollowEffects();
        CreateCurTrailEffect(effectId);
    }
}

void BaseCharacterRenderController::UpdateTrailEffect(const std::string& effectId) {
    propertyHolder->trailEffect = effectId;
}

void BaseCharacterRenderController::CreateFollowEffect(const PropertyConfigRow& row) {
    SpriteRenderer* body = characterSpriteRenderer();
    for (const std::string& name : row.FollowEffect) {
        SceneObject* effect = ViewObjects::LoadSyncAndInstantiate(name);
        if (!effect) continue;
        InitCloneObjs(effect, propertyHolder->holderCloneData);
        auto* sorting = effect->GetComponentInChildren<SpriteRendererSortingLayer>();
        if (sorting && body) sorting->SetReference(body->GetComponent<SpriteRendererSortingLayer>(), 1);
        effect->localScale = Owner()->localScale;
        followEffectArray.emplace_back(effect);
    }
}

void BaseCharacterRenderController::ReturnFollowEffects() {
    for (auto& effect : std::exchange(followEffectArray, {})) {
        if (!effect) continue;
        if (heights) heights->RemoveSpriteRenderer(effect->GetComponentsInChildren<SpriteRenderer>(true));
        ViewObjects::ReturnGameObject(effect.Get());
    }
}

void BaseCharacterRenderController::SetFollowEffectsActive(bool isActive) {
    for (auto& effect : followEffectArray) {
        if (effect) effect->SetActive(isActive);
    }
}

void BaseCharacterRenderController::CreateCurTrailEffect(const std::string& effectId) {
    const bool isTrail = effectId.find(OriginEffect) == std::string::npos;
    const PlayerTrailEffectConfigRow* row =
        isTrail ? PlayerTrailEffectConfig::Instance->TryGet(effectId) : nullptr;
    if (!row) return;
    TrailEffectObj = ViewObjects::LoadSyncAndInstantiate(row->TrailEfffectPrefabPath);
    if (!TrailEffectObj) return;
    TrailEffectObj->SetParent(Owner());
    if (TrailEffectObj->ChildCount() > 1) {
        TrailSpriteObj = TrailEffectObj->Find("Sprite");
        if (TrailSpriteObj) TrailSpriteObj->SetParent(renderTra());
    }
    needStandAnim = row->Rarity > 2;
    soundStr = row->SoundEffectPath;
    ShowSoundDeltaTime = static_cast<float>(row->SoundIntervalsTime) / 100;
    nextShowSoundTime = Now();
    UpdateTrailEffectPos(false);
}

void BaseCharacterRenderController::UpdateTrailEffectPos(bool isArmour) {
    const BaseCharacterRenderController* feet = this;
    const FollowPlayerHolder* armour = propertyHolder->armourData.Get();
    if (isArmour && armour && armour->armourHolder) {
        if (auto* look = armour->armourHolder->GetComponent<BaseCharacterRenderController>()) feet = look;
    }
    const Vector2 place = feet->GetShowOutEffectPos();
    if (TrailEffectObj) TrailEffectObj->SetPosition(place);
    if (!TrailSpriteObj) return;
    TrailSpriteObj->SetPosition(place);
    TrailSpriteObj->localScale = {1, 1};
}

// The trail appears while the entity walks. Only the local player's trail makes a sound.
void BaseCharacterRenderController::UpdateTrail() {
    if (!TrailEffectObj) return;
    const BasePhysicsController* body = propertyHolder->physicsController;
    const bool isMoving = body && body->isMove();
    if (auto* sparks = TrailEffectObj->GetComponent<ParticleSystem>();
        sparks && sparks->IsPlaying() != isMoving)
        isMoving ? sparks->Play() : sparks->Stop();
    if (!isMoving || soundStr.empty() || !propertyHolder->isLocalPlayer()) return;
    if (LockvaneManager::IsReconnecting() || Now() < nextShowSoundTime) return;
    AudioClipManager::PlayEffectSound(soundStr);
    nextShowSoundTime = Now() + ShowSoundDeltaTime;
}

}  // namespace vobrk
