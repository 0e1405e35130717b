#include "game/battle/damage/FastPhysicsCastItem.h"

#include "engine/sim/casts/FastPhysicsManager.h"

namespace vobrk {

namespace {

using Round = FastPhysicsCastItemParamData1;
using Box = FastPhysicsCastItemParamData2;

// The given centre is the middle of the back edge. Returns the box with its real centre.
Box Centered(const Box& box) {
    Box centered = box;
    centered.center += LvVector2::RotateByOrigin({box.size.x * FP::Half, 0}, box.angle);
    return centered;
}

void Show(const ParamData& shape) {
    if (auto& draw = *BaseFastPhysicsCastItem::debugDraw) draw(shape);
}

void CastBox(const Box& box, BaseFastPhysicsCastItem::OneCallBack callBack) {
    Show(box);
    FastPhysicsManager::BoxCastInThread(box.center, box.size, box.angle, std::move(callBack), box.layerMask);
}
void CastBoxAll(const Box& box, BaseFastPhysicsCastItem::AllCallBack callBack) {
    Show(box);
    FastPhysicsManager::BoxCastAllInThread(box.center, box.size, box.angle, std::move(callBack),
                                           box.layerMask);
}

}  // namespace

void CircleFastPhysicsCastItem::Cast(const ParamData& paramData, OneCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
    Show(Round{data.center, data.radius, 0, 0, data.layerMask});
    FastPhysicsManager::CircleCastInThread(data.center, data.radius, std::move(callBack), data.layerMask);
}
void CircleFastPhysicsCastItem::CastAll(const ParamData& paramData, AllCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
    Show(Round{data.center, data.radius, 0, 0, data.layerMask});
    FastPhysicsManager::CircleCastAllInThread(data.center, data.radius, std::move(callBack), data.layerMask);
}

void SectorFastPhysicsCastItem::Cast(const ParamData& paramData, OneCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
    Show(data);
    FastPhysicsManager::SectorCastInThread(data.center, data.radius, data.startAngle, data.endAngle,
                                           std::move(callBack), data.layerMask);
}
void SectorFastPhysicsCastItem::CastAll(const ParamData& paramData, AllCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
    Show(data);
    FastPhysicsManager::SectorCastAllInThread(data.center, data.radius, data.startAngle, data.endAngle,
                                              std::move(callBack), data.layerMask);
}

void RectCenterFastPhysicsCastItem::Cast(const ParamData& paramData, OneCallBack callBack) const {
    CastBox(std::get<Box>(paramData), std::move(callBack));
}
void RectCenterFastPhysicsCastItem::CastAll(const ParamData& paramData, AllCallBack callBack) const {
    CastBoxAll(std::get<Box>(paramData), std::move(callBack));
}

void RectFastPhysicsCastItem::Cast(const ParamData& paramData, OneCallBack callBack) const {
    CastBox(Centered(std::get<Box>(paramData)), std::move(callBack));
}
void RectFastPhysicsCastItem::CastAll(const ParamData& paramData, AllCallBack callBack) const {
    CastBoxAll(Centered(std::get<Box>(paramData)), std::move(callBack));
}

}  // namespace vobrk
