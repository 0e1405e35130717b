#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/base/Kept.h"
#include "engine/world/Component.h"

namespace vobrk {

// Tells the operator how runs end, and what players had with them.
class RunReport : public Component {
public:
    // What other modules add.
    using Pairs = std::map<std::string, std::string>;
    struct Hooks {
        std::function<void(const std::string& event, const Pairs& pairs)> tellChannel;  // of new players
    };
    static inline Kept<Hooks> hooks{Lifetime::Process};

protected:
    void Awake() override;

private:
    void OnFinish(bool isSuccess);
    void OnForceQuit();
};

}  // namespace vobrk
