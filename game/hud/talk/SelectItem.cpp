#include "game/hud/talk/SelectItem.h"

#include "engine/ui/Animate.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

enum Cost { Gold, Health, Nothing, Weapon, Card };

// Lists may be shorter than that of the texts.
template <class T>
T At(const std::vector<T>& list, size_t index, T otherwise = {}) {
    return index < list.size() ? list[index] : otherwise;
}

// Talks name things by terms of their own: "Config/CardConfig/HaloCard_Name".
template <class Table>
const typename Table::Row* FindNamed(std::string_view term) {
    const std::string prefix = Table::GetTxLocalizeTerm("");
    constexpr std::string_view suffix = "_Name";
    if (!term.starts_with(prefix) || !term.ends_with(suffix)) return nullptr;
    term.remove_prefix(prefix.size());
    term.remove_suffix(suffix.size());
    return Table::Instance->TryGet(std::string(term));
}

std::string NameOf(const std::string& term) {
    if (const auto* card = FindNamed<CardConfig>(term)) return card->Translate(card->Name_TxLocalize);
    if (const auto* weapon = FindNamed<WeaponConfig>(term)) return weapon->Translate(weapon->Name_TxLocalize);
    return Utils::GetTranslationSafely(term);
}

std::string IconOf(int cost, const CardConfigRow* card) {
    if (cost == Gold) return "CommonUI/iUI_iconGoldCoin";
    if (cost == Weapon) return "CommonUI/iUI_iconWeapon";
    return cost == Card && card ? card->Icon : "CommonUI/iUI_iconHp";
}

void ShowDiscount(Widget& text, int discount, std::string_view unit) {
    text.SetActive(discount != 0);
    text.text = Text("{0:+}{1}", -discount, unit);
    text.SetSprite(discount > 0 ? "CommonUI/discountGreenBar" : "CommonUI/discountRedBar");
}

}  // namespace

void SelectItem::SetData(const SelectItemData& data, size_t index) {
    SetActive(index < data.strList.size());
    if (index >= data.strList.size()) return;
    text->text = NameOf(data.strList[index]);
    ShowCost(data, index);
    Root()->GetComponent<Widget>()->alpha = At(data.isSetHalfAlpha, index) ? 0.5f : 1;
    lightObj->SetActive(false);
}

void SelectItem::ShowCost(const SelectItemData& data, size_t index) {
    const int cost = At<int>(data.costTypeList, index, Nothing);
    costImage->SetActive(cost != Nothing);
    if (cost == Nothing) return;
    costImage->SetSprite(IconOf(cost, FindNamed<CardConfig>(data.strList[index])));
    costNumText->text = std::to_string(At(data.costNumList, index));
    const auto [num, perMille] = At(data.cheapList, index);
    ShowDiscount(*reduceNumText, num, "");
    ShowDiscount(*reducePercentText, perMille / 10, "%");
}

void SelectItem::Select(bool isThis) {
    lightObj->SetActive(isThis);
    if (!isThis) Animate::Fade(*Root(), 0, 0.3f);
}

}  // namespace vobrk
