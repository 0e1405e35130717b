#include "game/battle/damage/FastPhysicsCastItem.h"

#include "engine/sim/casts/FastPhysicsManager.h"

namespace vobrk {

namespace {

using Round = FastPhysicsCastItemParamData1;
using Box = FastPhysicsCastItemParamData2;

// From the middle of its back edge to its centre.
Box Centered(const Box& box) {
    Box centered = box;
    centered.center += LvVector2::RotateByOrigin({box.size.x * FP::Half, 0}, box.angle);
    return centered;
}

void CastBox(const Box& box, BaseFastPhysicsCastItem::OneCallBack callBack) {
    FastPhysicsManager::BoxCastInThread(box.center, box.size, box.angle, std::move(callBack), box.layerMask);
}
void CastBoxAll(const Box& box, BaseFastPhysicsCastItem::AllCallBack callBack) {
    FastPhysicsManager::BoxCastAllInThread(box.center, box.size, box.angle, std::move(callBack),
                                           box.layerMask);
}

}  // namespace

void CircleFastPhysicsCastItem::Cast(const ParamData& paramData, OneCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
    FastPhysicsManager::CircleCastInThread(data.center, data.radius, std::move(callBack), data.layerMask);
}
void CircleFastPhysicsCastItem::CastAll(const ParamData& paramData, AllCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
    FastPhysicsManager::CircleCastAllInThread(data.center, data.radius, std::move(callBack), data.layerMask);
}

void SectorFastPhysicsCastItem::Cast(const ParamData& paramData, OneCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
    FastPhysicsManager::SectorCastInThread(data.center, data.radius, data.startAngle, data.endAngle,
                                           std::move(callBack), data.layerMask);
}
void SectorFastPhysicsCastItem::CastAll(const ParamData& paramData, AllCallBack callBack) const {
    const Round& data = std::get<Round>(paramData);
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
