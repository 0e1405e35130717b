// How a simulated place is shown between ticks. No part of the simulation.
#include <algorithm>
#include <cfloat>
#include <cmath>

#include "engine/world/World.h"
#include "game/core/LockvaneExtensions.h"
#include "game/lockstep/FastPhysicsTrigger.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvRigidBody2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

void LvTransform2D::ForceSetPosition() {
    Owner()->SetPosition(LockvaneExtensions::ToVector2(position()));
    if (isRotateLerp) TurnTo(1);
}

void LvTransform2D::LerpPositionAndRotation() {
    float seconds = static_cast<float>(World::Time().delta);
    Approach(LockvaneExtensions::ToVector2(position()), seconds * 30);
    if (isRotateLerp) TurnTo(seconds * 40);
}

bool LvTransform2D::CanUpdate() const {
    if (forceUpdate) return true;
    bool isOut = lvCollider && lvCollider->IsBodyInitialized() && !lvCollider->body()->TakesPart();
    return !isStatic && !isOut && !(fastPhysicsItem && fastPhysicsItem->isDisable());
}

void LvTransform2D::SetStatic(bool value) {
    isStatic = value;
    if (!isStatic) WakeLate();
}

void LvTransform2D::SetForceUpdate(bool value) {
    forceUpdate = value;
    if (forceUpdate) WakeLate();
}

void LvTransform2D::Follow(SceneObject* object) {
    followTra = object;
    WakeLate();
}

void LvTransform2D::LateUpdate() {
    if (isStatic && !forceUpdate && !followTra) return RestLate();
    if (!initialized) return;
    if (followTra) return Owner()->SetPosition(followTra->Position());
    if (!CanUpdate()) return;
    if (rb ? rb->interpolation == InterpolateMode::None : !customExtrapolate) return ForceSetPosition();

    const Vector2 shown = Owner()->localPosition;
    const float turned = Owner()->localRotation;
    ApproachPosition();
    if (isRotateLerp) TurnTo(static_cast<float>(World::Time().delta) * 40);
    // Thousands of arrows stick where they struck.
    const bool hasArrived = !rb && customExtrapolateType == 1 && World::Time().delta > 0 &&
                            shown == Owner()->localPosition && turned == Owner()->localRotation;
    if (hasArrived && !Owner()->Parent()) RestLate();
}

void LvTransform2D::ApproachPosition() {
    float seconds = static_cast<float>(World::Time().delta);
    Vector2 target = LockvaneExtensions::ToVector2(position());
    // Where it will be in the next tick; one that stands still is not moved for a hair's breadth.
    auto ahead = [&](Vector2 velocity, float share) {
        Vector2 apart = target - Owner()->Position();
        bool isStill = velocity == Vector2() && apart.x * apart.x + apart.y * apart.y <= 0.16f;
        if (!isStill) Approach(target + velocity * LockvaneManager::DeltaTime().AsFloat(), share);
    };
    if (rb) {
        if (rb->interpolation == InterpolateMode::Interpolate) return Approach(target, seconds * 30);
        return ahead(LockvaneExtensions::ToVector2(rb->velocity()), seconds * 30);
    }
    switch (customExtrapolateType) {
        case 0:
            return ahead(customExtrapolateMoveSpeed, seconds * 20);
        case 1:
            return Approach(target, seconds * 20);
        case 2:
            if (auto* trigger = GetComponent<FastPhysicsTrigger>()) {
                Approach(LockvaneExtensions::ToVector2(trigger->pos()), seconds * 20);
            }
            return;
        case 3:
            return Approach({FLT_MAX, FLT_MAX}, seconds * 20);
        case 4:
            if (customExtrapolateTra) Approach(customExtrapolateTra->Position(), seconds * 20);
            return;
    }
}

void LvTransform2D::Approach(Vector2 target, float share) {
    Vector2 shown = Owner()->Position();
    Owner()->SetPosition(shown + (target - shown) * std::clamp(share, 0.0f, 1.0f));
}

void LvTransform2D::TurnTo(float share) {
    float turn = std::remainder(rotation().AsFloat() - Owner()->Rotation(), 360.0f);
    Owner()->localRotation += turn * std::min(share, 1.0f);
}

}  // namespace vobrk
