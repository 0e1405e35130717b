#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// The inner force of a hero who has one.
class UIGameBattle : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        wuXiaNeiLi->SetActive(false);
        wuXiaNeiLiIcon->fillsVertically = true;
        Every(1, [this] { Refresh(); });
    }

private:
    EL(Box, wuXiaNeiLi);
    EL(Image, wuXiaNeiLiIcon);
    EL(Label, wuXiaNeiLiText);

    void Refresh() {
        const PropertyHolder* holder = PropertyManager::LocalPlayer();
        const bool isShown = holder && holder->ContainsBuffSkill("NeGongIconBuffSkill");
        wuXiaNeiLi->SetActive(isShown);
        if (!isShown) return;
        const int force = holder->GetBuffSkillNum("NeGongBuffSkill"),
                  most = holder->GetBuffSkillNumLimit("NeGongBuffSkill");
        wuXiaNeiLiIcon->fillAmount = most > 0 ? static_cast<float>(force) / static_cast<float>(most) : 1;
        wuXiaNeiLiText->text = std::to_string(force);
    }
};

const PanelClass<UIGameBattle> registered;

}  // namespace

}  // namespace vobrk
