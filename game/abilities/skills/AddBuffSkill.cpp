#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/ForRow.h"
#include "game/config/tables/Skills.h"

namespace vobrk {

namespace {

// Gives its user buffs.
class AddBuffSkill : public BaseSkill {
public:
    void UseSkill(int holderIndex) override {
        BaseSkill::UseSkill(holderIndex);
        PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
        if (!holder || !holder->equipmentManager || !holder->skillController) return;
        for (const std::string& buff : skillRow->BuffSkillName) {
            ForRow("SkillConfig", skillRow->Id,
                   [&] { holder->skillController->AddBuffSkill(buff, holder->index, 0); });
        }
    }
};

const Kinds<BaseSkill>::Of<AddBuffSkill> registered;

}  // namespace

}  // namespace vobrk
