#pragma once
#include <functional>
#include <variant>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/LvVector2.h"

namespace vobrk {

class FastPhysicsItem;

// A circle, or the part of it that lies counter-clockwise between two angles.
struct FastPhysicsCastItemParamData1 {
    LvVector2 center;
    FP radius;
    FP startAngle, endAngle;  // degrees; equal ones: the whole circle
    int layerMask = 0;
};

// A rectangle: `size` is its length along the angle and its width.
struct FastPhysicsCastItemParamData2 {
    LvVector2 center;
    LvVector2 size;
    FP angle;  // degrees
    int layerMask = 0;
};

using ParamData = std::variant<FastPhysicsCastItemParamData1, FastPhysicsCastItemParamData2>;

// Finds the items in a shape. The answers come after the tick, in the order of asking. Each subclass takes
// one kind of record, and throws for the other.
class BaseFastPhysicsCastItem {
public:
    using OneCallBack = std::function<void(FastPhysicsItem*)>;                      // none: null
    using AllCallBack = std::function<void(const std::vector<FastPhysicsItem*>&)>;  // none: empty

    virtual ~BaseFastPhysicsCastItem() = default;
    virtual void Cast(const ParamData& paramData, OneCallBack callBack) const = 0;
    virtual void CastAll(const ParamData& paramData, AllCallBack callBack) const = 0;

    // For developers: is called with every shape that is asked about, rectangles with their centres.
    static inline Kept<std::function<void(const ParamData&)>> debugDraw{Lifetime::Process};
};

class CircleFastPhysicsCastItem : public BaseFastPhysicsCastItem {
public:
    void Cast(const ParamData& paramData, OneCallBack callBack) const override;
    void CastAll(const ParamData& paramData, AllCallBack callBack) const override;
};

class SectorFastPhysicsCastItem : public BaseFastPhysicsCastItem {
public:
    void Cast(const ParamData& paramData, OneCallBack callBack) const override;
    void CastAll(const ParamData& paramData, AllCallBack callBack) const override;
};

// A rectangle around its centre.
class RectCenterFastPhysicsCastItem : public BaseFastPhysicsCastItem {
public:
    void Cast(const ParamData& paramData, OneCallBack callBack) const override;
    void CastAll(const ParamData& paramData, AllCallBack callBack) const override;
};

// A rectangle from `center` forwards.
class RectFastPhysicsCastItem : public BaseFastPhysicsCastItem {
public:
    void Cast(const ParamData& paramData, OneCallBack callBack) const override;
    void CastAll(const ParamData& paramData, AllCallBack callBack) const override;
};

}  // namespace vobrk
