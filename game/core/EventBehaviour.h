#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/Delegate.h"
#include "engine/world/Component.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

// A component that hears events, one listener for each name, until it is destroyed or
// given back to its pool. Overrides call the base.
class EventBehaviour : public Component, public IPoolObj {
public:
    void AddListener(std::string_view eventName, Delegate listener);
    void RemoveListener(std::string_view eventName);

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override { RemoveAllListeners(); }

protected:
    void OnDestroy() override { RemoveAllListeners(); }

private:
    void RemoveAllListeners();

    std::map<std::string, Delegate, std::less<>> delegateDic;
};

}  // namespace vobrk
