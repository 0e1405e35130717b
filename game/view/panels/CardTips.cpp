#include "game/view/panels/CardTips.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/ConfigHelper.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPositions.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

const auto registered = PanelClass<CardTipsNotification>();

const Color Met, Completed = Utils::Int2Color(0x43CFFF), Unmet = Utils::Int2Color(0xBFB6A5);

// One line of what a combo needs. A complete combo may lack some of it.
struct Need {
    enum State { Missing, MetByAdded, There };
    bool isCard;
    std::string name;
    int count;
    State state;
};

const CardConfigRow* OwnerOf(const CardConfigRow* card) {
    const CardConfigRow* owner = card ? ConfigHelper::IsExtraCard(card->ID) : nullptr;
    return owner ? owner : card;
}

int CountOf(const CardConfigRow& card, const CardConfigRow* added, const IEquipmentManager& pack) {
    return pack.GetCardNum(&card) + (&card == OwnerOf(added));
}

std::vector<Need> NeedsOf(const CardComboConfigRow& combo, const CardConfigRow* added,
                          const IEquipmentManager& pack) {
    const OrderedSet<int>* damageTypes = pack.weaponRow() ? pack.weaponDamageTypeSet() : nullptr;
    std::vector<Need> needs;
    for (const std::string& id : combo.WeaponConfig) {
        const WeaponConfigRow& row = *WeaponConfig::Instance->Get(id);
        const bool isThere = pack.weaponRow() == &row;
        needs.push_back(
            {false, row.Translate(row.Name_TxLocalize), 1, isThere ? Need::There : Need::Missing});
    }
    for (int type : combo.WeaponDamageType) {
        const bool isThere = damageTypes && damageTypes->contains(type);
        needs.push_back({false, Utils::GetTranslationSafely(Text("DamageType{0}", type)), 1,
                         isThere ? Need::There : Need::Missing});
    }
    for (size_t i = 0; i < combo.CardConfig.size(); i++) {
        const CardConfigRow& row = *CardConfig::Instance->Get(combo.CardConfig[i]);
        const int need = combo.Num.at(i), held = CountOf(row, added, pack);
        const bool isByAdded = &row == OwnerOf(added) && held - 1 < need;
        const Need::State state = isByAdded ? Need::MetByAdded : held < need ? Need::Missing : Need::There;
        needs.push_back({true, row.Translate(row.Name_TxLocalize), need, state});
    }
    return needs;
}

void ShowNeed(CardTipsPanel::GridItem& item, const Need& need) {
    item.typeImage->SetSprite(need.isCard ? "CommonUI/typeIconSmall_card" : "CommonUI/typeIconSmall_weapon");
    item.typeImage->color = need.state == Need::Missing ? Unmet : Met;
    item.nameText->textColor = need.state == Need::Missing ? Unmet : Met;
    const char* color = need.state == Need::There ? "yellow" : "#43CFFF";
    const std::string name =
        need.state == Need::Missing ? need.name : Text("<color={0}>{1}</color>", color, need.name);
    item.nameText->text = Text("{0} x{1}", name, need.count);
    if (need.state == Need::There)
        item.nameText->text += Text("<color=yellow>{0}</color>", Utils::GetTranslationSafely("已拥有括号"));
}

// These sizes come from the layout.
constexpr float Margins = 20, LineHeight = 32, LineGap = 22, MostHeight = 420;

}  // namespace

int CardTipsPanel::Suitability(const CardComboConfigRow& row, const CardConfigRow* addCardRow,
                               const IEquipmentManager& pack) {
    if (pack.HaveCardCombo(&row)) return Owned;
    const bool isWeaponRight = EquipmentManager::CheckCardComboWeaponAndDamageType(row, pack);
    int cards = 0;
    const bool isComplete = EquipmentManager::CheckCardComboCardConfig(row, pack, OwnerOf(addCardRow), cards);
    return isWeaponRight && isComplete ? Complete : cards + isWeaponRight;
}

void CardTipsPanel::Show(const CardConfigRow& row, const CardConfigRow* addCardRow) {
    const PropertyHolder* player = PropertyManager::LocalPlayer();
    const auto& combos = ConfigHelper::GetCardComboRowList(OwnerOf(&row)->ID);
    SetActive(player && player->equipmentManager && !combos.empty());
    if (Root()->IsActiveSelf()) ShowAll(combos, addCardRow, *player->equipmentManager);
}

void CardTipsPanel::Show(const CardComboConfigRow& row, const CardConfigRow* addCardRow,
                         const IEquipmentManager& pack) {
    SetActive(true);
    ShowAll({&row}, addCardRow, pack);
}

void CardTipsPanel::ShowAll(std::vector<const CardComboConfigRow*> combos, const CardConfigRow* addCardRow,
                            const IEquipmentManager& pack) {
    auto suitability = [&](const CardComboConfigRow* combo) { return Suitability(*combo, addCardRow, pack); };
    std::ranges::stable_sort(combos, std::greater(), suitability);
    float height = Margins;
    comboItem.Fill(combos, [&](CardComboItem& item, const CardComboConfigRow* combo, int index) {
        const int suits = suitability(combo);
        item.nameText->text = combo->Translate(combo->Name_TxLocalize);
        if (suits == Owned && addCardRow)
            item.nameText->text +=
                Text("<color=yellow>{0}</color>", Utils::GetTranslationSafely("已拥有括号"));
        item.nameText->textColor = suits == Owned ? Met : suits == Complete ? Completed : Unmet;
        item.contentText->text = combo->Translate(combo->Introduction_TxLocalize);
        item.contentText->textColor = suits >= Complete ? Met : Unmet;
        item.contentText->sizeDelta.y = item.contentText->PreferredHeight();
        const std::vector<Need> needs = NeedsOf(*combo, addCardRow, pack);
        height +=
            item.contentText->sizeDelta.y + LineHeight * (1 + std::ssize(needs)) + LineGap * (index > 0);
        item.gridItem.Fill(needs, [](GridItem& line, const Need& need, int) { ShowNeed(line, need); });
        item.lineImageRect->SetActive(index + 1 < std::ssize(combos));
    });
    Root()->GetComponent<Widget>()->sizeDelta.y = std::min(height, MostHeight);
    cardScrollRect->SetNormalizedPosition({0, 1});
}

CardTipsNotification* CardTipsNotification::Panel() {
    Notification* notification = UINotificationUtil::GetFromSceneDic("^^CardTipsNotification.prefab");
    return dynamic_cast<CardTipsNotification*>(notification->customData.Get());
}

void CardTipsNotification::ShowCard(Widget& target, const CardConfigRow& row, TipsPosition position,
                                    TipsAlign align) {
    CardTipsNotification* panel = Panel();
    panel->cardComboObj->Show(row, nullptr);
    panel->ShowBeside(target, row.Translate(row.Name_TxLocalize), row.Translate(row.Introduction_TxLocalize),
                      position, align);
}

void CardTipsNotification::ShowCombo(Widget& target, const CardComboConfigRow& row,
                                     const CardConfigRow* addCardRow, const IEquipmentManager& pack,
                                     TipsPosition position, TipsAlign align) {
    CardTipsNotification* panel = Panel();
    panel->cardComboObj->Show(row, addCardRow, pack);
    panel->ShowBeside(target, "", "", position, align);
}

void CardTipsNotification::ShowBeside(Widget& target, const std::string& title, const std::string& text,
                                      TipsPosition position, TipsAlign align) {
    const bool hasText = !title.empty();
    tipsTitleText->SetActive(hasText);
    tipsText->SetActive(hasText);
    bgRect->color.a = hasText ? 1 : 0;
    hookTipsSizeDelta = hasText ? Vector2{NoHookSize, 0} : cardComboObj.Get()->Size();
    ShowWithParams(target.Owner(), title, text, position, align, TipsCloseType::ClickOutSideClose);
}

// Places the combos to the right of the text, or to the left if there isn't enough space. Without a text they
// take its place.
void CardTipsNotification::OnInAnimationsStart() {
    TipsNotification::OnInAnimationsStart();
    Widget& box = *cardComboObj.Get();
    const Vector2 size = box.Size(), text = bgRect->Size();
    const bool hasText = tipsTitleText->Owner()->IsActiveSelf();
    const float right = bgRect->anchoredPosition.x + text.x / 2 + size.x;
    box.anchoredPosition.x = !hasText ? 0 : right <= Canvas::Master().Size().x / 2 ? text.x : -size.x;
}

// The place of the combos is known only after they have been arranged.
void CardTipsNotification::Update() {
    const Widget& box = *cardComboObj.Get();
    rectArray[1] = box.Owner()->IsActiveSelf() ? Utils::GetUIWorldRect(box) : Rect();
    TipsNotification::Update();
}

}  // namespace vobrk
