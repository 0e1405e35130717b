#include "game/lockstep/LvCollider2D.h"

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/sim/bodies/PhysicsWorld.h"
#include "game/core/LockvaneExtensions.h"
#include "game/core/MilliFields.h"
#include "game/lockstep/LvRigidBody2D.h"
#include "game/lockstep/Physics2DWorldManager.h"

namespace vobrk {

static const Kinds<Component>::Of<LvMaterial> material;
static const Kinds<Component>::Of<LvBoxCollider2D> boxCollider;
static const Kinds<Component>::Of<LvCircleCollider2D> circleCollider;

void LvMaterial::ReadFields(FieldReader& reader) {
    ReadMilli(reader, "friction", friction);
    ReadMilli(reader, "restitution", restitution);
}

void LvCollider2D::ReadFields(FieldReader& reader) {
    ReadMilli(reader, "center", center);
    reader.Read("isTrigger", _isTrigger);
    reader.Read("hookLayer", hookLayer);
}

void LvCollider2D::Awake() {
    LvVector2 scale = LockvaneExtensions::ToLvVector2(Owner()->localScale);
    lossyScale = {FP::Abs(scale.x), FP::Abs(scale.y)};
}

void LvCollider2D::OnDestroy() {
    if (_body) Physics2DWorldManager::instance()->RemoveBody(*this);
}

Body* LvCollider2D::body() {
    if (!_body) {
        Log::Error("{0}", Owner()->name);
        if (Physics2DWorldManager* manager = Physics2DWorldManager::instance()) manager->AddBody(*this);
    }
    return _body;
}

void LvCollider2D::CreateBody(PhysicsWorld& world) {
    _body = &world.AddBody(CreateShape(), BodyKind::Static);
    _body->collider = this;
    _body->SetLayer(Owner()->layer);
    _body->SetIsSensor(_isTrigger);
    if (auto* material = GetComponent<LvMaterial>()) {
        _body->LvFriction = material->friction;
        _body->LvRestitution = material->restitution;
    }
    if (auto* rigidBody = GetComponent<LvRigidBody2D>()) rigidBody->SetUp(*_body);
}

void LvCollider2D::SetIsTrigger(bool value) {
    _isTrigger = value;
    if (_body) _body->SetIsSensor(value);
}

void LvCollider2D::ShapeChanged() {
    if (_body) _body->SetShape(CreateShape());
}

void LvCollider2D::Destroy() {
    _isDestroy = true;
    if (_body) _body->SetLvDisabled(true);
}

void LvCollider2D::PoolStart() {
    _isDestroy = false;
    if (_body) _body->SetLvDisabled(false);
}

void LvBoxCollider2D::ReadFields(FieldReader& reader) {
    LvCollider2D::ReadFields(reader);
    ReadMilli(reader, "size", _size);
}

void LvBoxCollider2D::SetSize(const LvVector2& value) {
    _size = value;
    ShapeChanged();
}

void LvCircleCollider2D::ReadFields(FieldReader& reader) {
    LvCollider2D::ReadFields(reader);
    ReadMilli(reader, "radius", _radius);
}

void LvCircleCollider2D::SetRadius(FP value) {
    _radius = value;
    ShapeChanged();
}

}  // namespace vobrk
