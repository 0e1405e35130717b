#include "game/lockstep/LvTransform2D.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/core/LockvaneExtensions.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/FastPhysicsTrigger.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvRigidBody2D.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<LvTransform2D> registered;

struct Place {
    LvVector2 position;
    FP rotation;
    LvVector2 scale{1, 1};
};

// Where the scene's file puts an object. Worked out in fixed point: the view's own
// place of a turned parent's child differs between machines.
Place PlaceInScene(const SceneObject* object) {
    if (!object) return {};
    Place parent = PlaceInScene(object->Parent());
    LvVector2 offset = LvVector2::Scale(LockvaneExtensions::ToLvVector2(object->localPosition), parent.scale);
    return {parent.position + LvVector2::RotateByOrigin(offset, parent.rotation),
            parent.rotation + FP::FromFloat(object->localRotation),
            LvVector2::Scale(parent.scale, LockvaneExtensions::ToLvVector2(object->localScale))};
}

}  // namespace

void LvTransform2D::ReadFields(FieldReader& reader) {
    reader.Read("mapLogicPositionPower", mapLogicPositionPower);
    reader.Read("isStatic", isStatic);
    reader.Read("isRotateLerp", isRotateLerp);
}

void LvTransform2D::Awake() {
    lvCollider = GetComponent<LvCollider2D>();
    rb = GetComponent<LvRigidBody2D>();
    fastPhysicsItem = GetComponent<FastPhysicsItem>();
    Place place = PlaceInScene(Owner());
    _position = place.position;
    _rotation = place.rotation;
}

LvVector2 LvTransform2D::position() const {
    return lvCollider && lvCollider->IsBodyInitialized() ? lvCollider->PositionOfObject() : _position;
}

void LvTransform2D::SetPosition(const LvVector2& value) {
    bool isRight = IsRight(value);
    if (isRight && mapLogicPositionPower != MapLogicPositionPower::None) lastRightPosition = value;
    _position = value;
    if (lvCollider && lvCollider->IsBodyInitialized()) lvCollider->MoveObject(value);
    if (fastPhysicsItem && fastPhysicsItem->isStatic) fastPhysicsItem->StaticItemRefreshPos();
    if (!isRight && onPositionRectify && AstarFindNode::IsOutsideWall(value))
        onPositionRectify(lastRightPosition);
}

bool LvTransform2D::IsRight(const LvVector2& position) const {
    switch (mapLogicPositionPower) {
        case MapLogicPositionPower::IsAllowGoOutWithMap:
            return AstarFindNode::GetPosArea(position) != AstarFindNode::NoNode;
        case MapLogicPositionPower::IsAllowPierceWall:
            return !AstarFindNode::IsOutsideWall(position);
        case MapLogicPositionPower::IsOnlyAtMovingAblePlace:
            return AstarFindNode::IsInsideWall(position);
        default:
            return true;
    }
}

FP LvTransform2D::rotation() const {
    if (lvCollider && lvCollider->IsBodyInitialized())
        return lvCollider->body()->LvOrientation() * FP::Rad2Deg;
    return _rotation;
}

void LvTransform2D::SetRotation(FP value) {
    _rotation = value;
    if (lvCollider && lvCollider->IsBodyInitialized())
        lvCollider->body()->SetLvOrientation(value * FP::Deg2Rad);
}

void LvTransform2D::Initialize() {
    if (std::exchange(initialized, true)) return;
    if (!lvCollider || !lvCollider->IsBodyInitialized()) return;
    lvCollider->MoveObject(_position);
    lvCollider->body()->SetLvOrientation(_rotation * FP::Deg2Rad);
}

void LvTransform2D::LookAt(const LvVector2& target) {
    LvVector2 way = target - position();
    SetRotation(FP::Atan2(way.y, way.x) * FP::Rad2Deg);
}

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

void LvTransform2D::LateUpdate() {
    if (!initialized) return;
    if (followTra) return Owner()->SetPosition(followTra->Position());
    if (!CanUpdate()) return;
    if (rb ? rb->interpolation == InterpolateMode::None : !customExtrapolate) return ForceSetPosition();
    ApproachPosition();
    if (isRotateLerp) TurnTo(static_cast<float>(World::Time().delta) * 40);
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
