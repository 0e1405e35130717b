#include "game/panels/kit/RuleButton.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Widget.h"
#include "engine/world/FieldReader.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<RuleButton> registered;
}

void RuleButton::ReadFields(FieldReader& reader) { reader.Read("rule", rule); }

void RuleButton::Awake() {
    GetComponent<Widget>()->AddClick([this] { UIPanelManager::ShowCommonRule(rule); });
}

}  // namespace vobrk
