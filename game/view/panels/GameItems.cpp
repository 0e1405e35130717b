#include "game/view/panels/GameItems.h"

#include "game/account/UserDataManager.h"
#include "game/battle/drops/Items.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

using UIUtils::Tip;
using Utils::GetTranslationSafely;

struct GoldKind {
    const char* term;
    int color;
};
constexpr GoldKind goldKinds[] = {{"金币", 0xF7C323}, {"灵魂", 0x43CFFF}, {"星星", 0xF7C323},
                                  {"钻石", 0x43CFFF}, {"经验", 0xF7C323}, {"魔晶", 0xFE5DFF},
                                  {"萤石", 0xFE5DFF}};
constexpr int experience = 4;

const GoldKind& KindOf(const GoldConfigRow& row) {
    if (row.Type >= 0 && row.Type < std::ssize(goldKinds)) return goldKinds[row.Type];
    throw std::invalid_argument(Text("goldRow:{0}没有type:{1}", row.ID, row.Type));
}

template <class Row>
GameItem ItemOf(const Row& row, const std::string& icon, int rarity, const std::string& introduction) {
    const Tip tip{row.Translate(row.Name_TxLocalize), row.Translate(introduction)};
    return {tip.title, tip.content, icon, rarity, UIUtils::GetGameItemColorStr(rarity), tip};
}

GameItem WeaponItem(const WeaponConfigRow& row, const std::string& skin) {
    const auto* look = skin.empty() ? nullptr : SkinConfig::Instance->TryGet(skin);
    const bool hasOwnSprite = look && !look->BaseWeaponSpritePath.empty();
    return ItemOf(row, hasOwnSprite ? look->BaseWeaponSpritePath[0] : row.Sprite, row.Rarity,
                  row.Introduce_TxLocalize);
}

GameItem GoldItem(const GoldConfigRow& row) {
    GameItem item = ItemOf(row, row.Sprite, row.Rarity, row.Introduce_TxLocalize);
    const bool isBook = row.Type == experience;
    item.name = isBook ? GetTranslationSafely("传奇书籍")
                       : GetTranslationSafely("一箱") + GetTranslationSafely(KindOf(row).term);
    item.introduction =
        GetTranslationSafely(isBook ? "一本传奇书" : "一箱宝物") + UIUtils::GetGoldNameNum(row);
    return item;
}

GameItem ItemOfCard(const CardConfigRow& row) {
    GameItem item = ItemOf(row, row.Icon, row.CardRarity, row.Introduction_TxLocalize);
    if (row.IsCollect) item.rarityName += GetTranslationSafely("典藏卡牌");
    return item;
}

// Shows a card at the level that it has in the account, since better cards do more.
GameItem CardPackageItem(const NewCardPackageConfigRow& row) {
    GameItem item = ItemOfCard(*CardConfig::Instance->Get(row.ID));
    const auto& cards = UserDataManager::Instance()->newCardPackageData;
    if (auto* own = CardConfig::Instance->TryGet(cards.GetCardIdWithLevel(row.ID)))
        item.introduction = item.tip.content = own->Translate(own->Introduction_TxLocalize);
    return item;
}

std::string NameAndNumber(const MaterialConfigRow& row, int num) {
    return Utils::ColorText(Text("{0} x{1}", row.Translate(row.Name_TxLocalize), num),
                            UIUtils::GetGameItemColor(row.Rarity));
}

// A box of materials. Pieces of a relic are shown by their own name and text.
GameItem MaterialItem(const MaterialFallConfigRow& row) {
    GameItem item = ItemOf(row, row.SpritePath, row.Rarity, "");
    for (size_t i = 0; i < row.MaterialConfig.size(); i++) {
        const auto& material = *MaterialConfig::Instance->Get(row.MaterialConfig[i]);
        const std::string counted = NameAndNumber(material, row.Num.at(i));
        if (i == 0 && UIUtils::IsRelicPiece(material.ID)) {
            item.name = counted;
            item.introduction = material.Translate(material.Introduction_TxLocalize);
            break;
        }
        item.introduction += GetTranslationSafely(i == 0 ? "一箱宝物" : "顿号") + counted;
    }
    item.tip = {item.name, item.introduction};
    return item;
}

}  // namespace

GameItem UIUtils::FindGameItem(int type, const std::string& config) {
    const size_t end = type == static_cast<int>(ItemType::Weapon) ? config.find('^') : config.npos;
    const std::string skin = end == config.npos ? "" : config.substr(end + 1);
    GameItem item;
    Utils::ItemActions find;
    find.weapon = [&](const WeaponConfigRow& row) { item = WeaponItem(row, skin); };
    find.gold = [&](const GoldConfigRow& row) { item = GoldItem(row); };
    find.card = [&](const CardConfigRow& row) { item = ItemOfCard(row); };
    find.skillHolder = [&](const SkillHolderConfigRow& row) {
        item = ItemOf(row, row.Spirte, row.Rarity, row.Introduction_TxLocalize);
    };
    find.bottle = [&](const BottleConfigRow& row) {
        item = ItemOf(row, row.Sprite, row.Rarity, row.Introduce_TxLocalize);
    };
    find.materialFall = [&](const MaterialFallConfigRow& row) { item = MaterialItem(row); };
    find.cardPackage = [&](const NewCardPackageConfigRow& row) { item = CardPackageItem(row); };
    Utils::ItemTypeAction(type, config.substr(0, end), find);
    return item;
}

void UIUtils::SetGameUIItem(int type, const std::string& config, const GameItemWidgets& widgets) {
    const GameItem item = FindGameItem(type, config);
    const Color color = GetGameItemColor(item.rarity);
    if (widgets.itemImage) widgets.itemImage->SetSprite(item.icon);
    if (widgets.rarityImage)
        widgets.rarityImage->SetSprite(widgets.raritySpritePath + std::to_string(item.rarity));
    if (widgets.introduceText) widgets.introduceText->text = item.introduction;
    for (auto [text, shown] :
         {std::pair{widgets.nameText, &item.name}, {widgets.rarityText, &item.rarityName}}) {
        if (!text) continue;
        text->text = *shown;
        text->textColor = color;
    }
    if (widgets.btn)
        SetTipsBtn(
            *widgets.btn, [tip = item.tip] { return tip; }, widgets.tipsPosition, widgets.tipsAlign);
}

std::string UIUtils::GetGameItemTypeName(int type, const std::string& config) {
    switch (static_cast<ItemType>(type)) {
        case ItemType::Weapon:
            return GetTranslationSafely("武器");
        case ItemType::Gold:
            return GetTranslationSafely(KindOf(*GoldConfig::Instance->Get(config)).term);
        case ItemType::Card:
        case ItemType::CardPackage:
            return GetTranslationSafely("卡牌");
        case ItemType::SkillHolder:
            return GetTranslationSafely("技能2");
        case ItemType::Bottle:
            return GetTranslationSafely("药瓶");
        case ItemType::MaterialFall:
            return GetTranslationSafely("素材");
    }
    throw std::invalid_argument(Text("没有此类型的type：{0} configId：{1}", type, config));
}

std::string UIUtils::GetGoldNameNum(const GoldConfigRow& goldRow) {
    const GoldKind& kind = KindOf(goldRow);
    return Utils::ColorText(Text("{0} x{1}", GetTranslationSafely(kind.term), goldRow.Money),
                            Utils::Int2Color(kind.color));
}

}  // namespace vobrk
