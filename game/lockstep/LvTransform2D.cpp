#include "game/lockstep/LvTransform2D.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "game/core/Angles.h"
#include "game/core/LockvaneExtensions.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/FastPhysicsItem.h"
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

// The place where the scene's file puts an object. This uses fixed-point numbers, since the view's place of a
// turned parent's child differs between machines.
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
    WakeLate();
    if (lvCollider && lvCollider->IsBodyInitialized()) lvCollider->MoveObject(value);
    if (fastPhysicsItem) {
        fastPhysicsItem->WakeHooks();
        if (fastPhysicsItem->isStatic()) fastPhysicsItem->StaticItemRefreshPos();
    }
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
    WakeLate();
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
    SetRotation(Utils::DirectionToDegree(target - position()));
}

}  // namespace vobrk
