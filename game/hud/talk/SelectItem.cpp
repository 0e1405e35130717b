#include "game/hud/talk/SelectItem.h"

#include "engine/ui/Animate.h"
#include "game/config/tables/Cards.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

enum Cost { Gold, Health, Nothing, Weapon, Card };

// Lists may be shorter than that of the texts.
template <class T>
T At(const std::vector<T>& list, size_t index, T otherwise = {}) {
    return index < list.size() ? list[index] : otherwise;
}

// A talk names a card by a term of its own: "Config/CardConfig/HaloCard_Name".
const CardConfigRow* CardOf(std::string_view term) {
    const std::string prefix = CardConfig::GetTxLocalizeTerm("");
    constexpr std::string_view suffix = "_Name";
    if (!term.starts_with(prefix) || !term.ends_with(suffix)) return nullptr;
    term.remove_prefix(prefix.size());
    term.remove_suffix(suffix.size());
    return CardConfig::Instance->TryGet(std::string(term));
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
    const std::string& term = data.strList[index];
    const auto* card = CardOf(term);
    text->text = card ? card->Translate(card->Name_TxLocalize) : Utils::GetTranslationSafely(term);
    ShowCost(data, index);
    Root()->GetComponent<Widget>()->alpha = At(data.isSetHalfAlpha, index) ? 0.5f : 1;
    lightObj->SetActive(false);
}

void SelectItem::ShowCost(const SelectItemData& data, size_t index) {
    const int cost = At<int>(data.costTypeList, index, Nothing);
    costImage->SetActive(cost != Nothing);
    if (cost == Nothing) return;
    costImage->SetSprite(IconOf(cost, CardOf(data.strList[index])));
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
