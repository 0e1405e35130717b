#pragma once
#include <string>

#include "engine/world/Component.h"

namespace vobrk {

// Beside a Button: it shows the rules of this name, a key of CommonRuleConfig, and needs no line of code.
//     {"use": "^^HelpButton.prefab", "parts": [["RuleButton", {"rule": "EchoDream_Introduce"}]]}
class RuleButton : public Component {
public:
    std::string rule;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
};

}  // namespace vobrk
