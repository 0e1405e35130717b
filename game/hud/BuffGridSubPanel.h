#pragma once
#include "game/hud/BuffStacks.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class PropertyHolder;

// Icons of the player's own special buffs, with a tip on each.
class BuffGridSubPanel : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override;
    void Update() override;

private:
    struct BuffItem : Elements {
        EL(Button, iconBtn);
    };
    Rows<BuffItem> buffItem{*this, "buffItem"};

    void Init(PropertyHolder* holder);
    void OnSpecialBuffSkillUIInit(const BuffStacks::Buff& buff, PropertyHolder* holder);
    void ShowItems();

    BuffStacks ofPotions, others;
};

}  // namespace vobrk
