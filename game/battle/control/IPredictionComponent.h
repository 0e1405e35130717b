#pragma once
#include "engine/base/LvVector2.h"

namespace vobrk {

class IPredictionComponent {
public:
    virtual ~IPredictionComponent() = default;
    virtual void PredictionUpdate(const LvVector2& inputMove) = 0;  // a step
    virtual void ForceReset() = 0;  // begins again from where the simulation has the entity
};

}  // namespace vobrk
