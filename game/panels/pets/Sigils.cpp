#include "game/panels/pets/Sigils.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

std::vector<int> Sigils::Owned() {
    std::vector<int> owned;
    for (const PetSigilConfigRow& row : PetSigilConfig::Instance->rowList()) {
        if (Utils::GetMoneyNum(row.ID) > 0) owned.push_back(row.ID);
    }
    std::ranges::stable_sort(owned, std::greater(), [](int id) {
        const PetSigilConfigRow& row = RowOf(id);
        return std::pair(row.Type, row.Rarity);
    });
    return owned;
}

bool Sigils::CanCraft() {
    return std::ranges::any_of(Owned(), [](int id) {
        const int needed = RowOf(id).ForgeNum;
        return needed > 0 && Utils::GetMoneyNum(id) >= needed;
    });
}

const PetSigilConfigRow& Sigils::RowOf(int id) { return *PetSigilConfig::Instance->Get(id); }
std::string Sigils::NameOf(int id) { return RowOf(id).Translate(RowOf(id).Name_TxLocalize); }
std::string Sigils::TextOf(int id) { return RowOf(id).Translate(RowOf(id).Introduction_TxLocalize); }
std::string Sigils::PictureOf(int id) { return RowOf(id).UISprite; }

std::string Sigils::KindName(int type) {
    return UIUtils::FastGetBaseTxLocalizeConfigLocalize("PetGemTypeName", type);
}
std::string Sigils::KindPicture(int type) {
    return Text("NewPetsNotification/PetGemScreenIcon_{0}", type + 1);
}

void Sigils::Show(UIGoodsItem& item, int id, int num) {
    item.InitGoodsItem({.Type = id, .Num = num, .Index = id});
    item.SetGoodsItemBgImg(false);
}

void Sigils::ShowName(Widget& text, int id) {
    text.text = NameOf(id);
    text.textColor = UIUtils::GetGameItemColor(RowOf(id).Rarity);
    text.style.outline = 1;
    text.style.outlineColor = Utils::EdgeOf(text.textColor);
}

}  // namespace vobrk
