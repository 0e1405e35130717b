#include "game/lockstep/FastPhysicsItem.h"

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "game/core/MilliFields.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

static const Kinds<Component>::Of<FastPhysicsItem> item;
static const Kinds<Component>::Of<FastPhysicsRotateRectItem> rotateRectItem;

void FastPhysicsItem::ReadFields(FieldReader& reader) {
    ReadMilli(reader, "offset", offset);
    ReadMilli(reader, "size", size);
    reader.Read("isStatic", _isStatic);
    reader.Read("isDisable", _isDisable);
}

void FastPhysicsItem::Awake() {
    rect = FastPhysicsManager::NewRect(this);
    rect->isDisable = _isDisable;
    rect->size = size;
    followed = GetComponent<LvTransform2D>();
    if (!followed) followTra = GetComponent<LvFollowTransform2D>();
}

LvVector2 FastPhysicsItem::Position() const {
    if (followed) return followed->position();
    return followTra ? followTra->position() : LvVector2();
}

FP FastPhysicsItem::Rotation() const {
    if (followed) return followed->rotation();
    return followTra ? followTra->rotation() : FP();
}

void FastPhysicsItem::SetAABB() {
    LvVector2 position = Position() + offset;
    displacement = position - rect->position;
    rect->position = position;
}

void FastPhysicsRotateRectItem::SetAABB() {
    FastPhysicsItem::SetAABB();
    rect->Set(rect->position, Rotation() * FP::Deg2Rad);
}

void FastPhysicsItem::OnSyncedStart() {
    rect->layer = Owner()->layer;
    rect->TellTree();
    SetAABB();
    rect->ComputeAABB();  // others may ask for it before this tick's changes take effect
    if (rect->size.x == FP::Zero) {
        Log::Error("{0}的FastPhysicsItem.size为0", Owner()->name);
        isRemoved = true;
    }
    if (!isRemoved) FastPhysicsManager::AddProxyInThread(*rect);
    _index = FastPhysicsManager::GetIndex();
}

void FastPhysicsItem::OnSyncedLateUpdate() {
    if (_isStatic) return EndHook();
    if (isRemoved || !rect->tree) return;
    if (rect->isCorpse && lvCollider2D() && lvCollider2D()->IsOut()) RestHook();
    SetAABB();
    if (rect->Bounds() != rect->aabb) FastPhysicsManager::MoveProxyInThread(*rect, displacement);
}

void FastPhysicsItem::StaticItemRefreshPos() {
    if (!rect->tree) return;
    SetAABB();
    FastPhysicsManager::MoveProxyInThread(*rect, LvVector2());
}

void FastPhysicsItem::SetIsDisable(bool isDisable) {
    _isDisable = isDisable;
    FastPhysicsManager::SetIsDisableInThread(*rect, isDisable);
}

void FastPhysicsItem::SetIsCorpse(bool isCorpse) {
    rect->isCorpse = isCorpse;
    rect->TellTree();
}

void FastPhysicsItem::SetLayer(int layer) {
    rect->layer = layer;
    rect->TellTree();
    if (_index != -1 && !isRemoved) FastPhysicsManager::AddProxyInThread(*rect);  // also out of its old tree
}

void FastPhysicsItem::AddToDynamicTree() {
    if (rect->size.x == FP::Zero || !std::exchange(isRemoved, false) || _index == -1) return;
    SetAABB();
    FastPhysicsManager::AddProxyInThread(*rect);
}

void FastPhysicsItem::RemoveFromDynamicTree() {
    if (!std::exchange(isRemoved, true) && _index != -1) FastPhysicsManager::RemoveProxyInThread(*rect);
}

void FastPhysicsItem::Destroy() {
    if (std::exchange(_index, -1) != -1) FastPhysicsManager::RemoveProxyInThread(*rect);
}

void FastPhysicsItem::ResetObj() {
    Destroy();
    isRemoved = false;
    SetIsDisable(false);  // not when it starts again: a flying coin is already disabled by then
}

}  // namespace vobrk
