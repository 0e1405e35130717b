#include "game/account/money/Money.h"
#include "game/config/SigilCrafting.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/pets/Sigils.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

// Crafts better sigils from all that can be used. Before that it shows which ones are used up, and the
// result.
class NewPetsSigilCraftNotification : public BaseUIPanel {
public:
    Rows<UIGoodsItem> item{*this, "item"};
    Rows<UIGoodsItem> craftItem{*this, "craftItem"};
    EL(Button, allCraftBtn);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        allCraftBtn->SetClick([this] { OnAllCraftBtnClick(); });
    }

    void OnShow() override {
        BaseUIPanel::OnShow();
        UpdateView();
    }
    void UpdateByReconnect() override { UpdateView(); }

private:
    void UpdateView() {
        const std::map<int, int> owned = Owned();
        const SigilCrafting crafting(owned);
        std::vector<int> used = crafting.used;
        std::erase_if(used, [&](int id) { return !owned.contains(id); });
        item.Fill(used, [&](UIGoodsItem& one, int id, int) { Sigils::Show(one, id, owned.at(id)); });
        auto gained = crafting.change;
        std::erase_if(gained, [](auto& change) { return change.second < 0; });
        craftItem.Fill(gained, [](UIGoodsItem& one, auto& change, int) {
            Sigils::Show(one, change.first, change.second);
        });
    }

    static std::map<int, int> Owned() {
        std::map<int, int> owned;
        for (int id : Sigils::Owned()) {
            if (Sigils::RowOf(id).Rarity < Sigils::Best) owned[id] = Utils::GetMoneyNum(id);
        }
        return owned;
    }

    void OnAllCraftBtnClick() {
        if (!Sigils::CanCraft()) return Toast("未达到合成条件");
        UIPanelManager::InvokePanelMethod("NewPetsGemEquipNotification", "GetClickIndex", {1});
        C2S_ForgePetSigil request;
        for (auto [id, num] : Owned()) {
            request.sigilIdArray.push_back(id);
            request.sigilNumArray.push_back(num);
        }
        crafting.Ask<S2C_ForgePetSigil>(request);
        Hide();
    }

    Awaited crafting;
};

const PanelClass<NewPetsSigilCraftNotification> registered;

}  // namespace

}  // namespace vobrk
