#pragma once
#include <vector>

#include "engine/sim/bodies/Body.h"
#include "engine/world/SceneObject.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/ILockvaneCollideProcess.h"

namespace vobrk {

// Friction and bounciness of the collider on the same object.
class LvMaterial : public Component {
public:
    FP friction = FP::FromFloat(0.2f);
    FP restitution;

protected:
    void ReadFields(FieldReader& reader) override;
};

// Gives an object a body in the physics world. The body doesn't move, unless the object also has an
// LvRigidBody2D. It is made when the object joins the simulation, and ends together with this component.
class LvCollider2D : public Component, public IPoolObj {
public:
    int hookLayer = -1;  // its body gets this layer instead of its camp's; -1: the camp's

    bool IsBodyInitialized() const { return _body; }
    bool IsOut() const { return _body && !_body->TakesPart(); }  // its body can't be moved by anything
    Body* body();  // if it is missing, makes it now and logs an error
    LvVector2 PositionOfObject() const { return _body->LvPosition() - scaledCenter(); }
    void MoveObject(const LvVector2& position) { _body->SetLvPosition(position + scaledCenter()); }

    bool isTrigger() const { return _isTrigger; }
    void SetIsTrigger(bool value);

    // Removes it from the physics world until a pool brings the object back.
    void Destroy();
    bool isDestroy() const { return _isDestroy; }
    void PoolStartImmediately() override {}
    void PoolStart() override;
    void ResetObj() override { Destroy(); }

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void OnDestroy() override;

    virtual Shape CreateShape() const = 0;
    void ShapeChanged();
    LvVector2 lossyScale{1, 1};

private:
    friend class Physics2DWorldManager;
    void CreateBody(PhysicsWorld& world);
    LvVector2 scaledCenter() const { return LvVector2::Scale(center, lossyScale); }

    LvVector2 center;  // the shape's centre, relative to the object
    bool _isTrigger = false;
    bool _isDestroy = false;
    Body* _body = nullptr;
    std::vector<Ref<ILockvaneCollideProcess>> processes;  // those on the same object
};

class LvBoxCollider2D : public LvCollider2D {
public:
    const LvVector2& size() const { return _size; }
    void SetSize(const LvVector2& value);
    LvVector2 trueSize() const { return LvVector2::Scale(_size, lossyScale); }

protected:
    void ReadFields(FieldReader& reader) override;
    Shape CreateShape() const override { return Shape::Box(trueSize() * FP::Half); }

private:
    LvVector2 _size{1, 1};
};

class LvCircleCollider2D : public LvCollider2D {
public:
    FP radius() const { return _radius; }  // doesn't depend on the object's scale
    void SetRadius(FP value);

protected:
    void ReadFields(FieldReader& reader) override;
    Shape CreateShape() const override { return Shape::Circle(_radius); }

private:
    FP _radius = FP::Half;
};

}  // namespace vobrk
