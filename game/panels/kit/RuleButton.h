#pragma once
#include <string>

#include "engine/world/Component.h"

namespace vobrk {

// Makes a Button show the rules with this key of CommonRuleConfig. It needs only this in the layout:
//     {"use": "^^HelpButton.prefab", "parts": [["RuleButton", {"rule": "EchoDream_Introduce"}]]}
class RuleButton : public Component {
public:
    std::string rule;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
};

}  // namespace vobrk
