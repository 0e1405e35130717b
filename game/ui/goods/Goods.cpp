#include "game/ui/goods/Goods.h"

#include <charconv>
#include <map>

#include "game/config/GoodsType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Texts.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

struct Rarity {
    const char* term;
    int color;
};
constexpr Rarity rarities[] = {
    {"普通", 0xFFFFFF}, {"稀有", 0x43CFFF}, {"史诗", 0xFE5DFF}, {"传说", 0xF7C323}, {"绝世", 0xD22527}};

const Rarity* FindRarity(int rarity) {
    return rarity >= 0 && rarity < std::ssize(rarities) ? &rarities[rarity] : nullptr;
}

// Finds a good in its table. `name`, `icon` and `rarity` are the columns that have them.
template <class Table, class Row = typename Table::Row>
std::optional<Goods> Find(const std::string& config, std::string Row::*name, std::string Row::*icon,
                          int Row::*rarity) {
    const Row* row = Table::Instance->TryGet(config);
    if (!row) return {};
    return Goods{row->Translate(row->*name), row->*icon, row->*rarity};
}

std::optional<Goods> FindCard(const std::string& config) {
    auto* card = CardConfig::Instance->TryGet(config);
    auto* inBox = NewCardPackageConfig::Instance->TryGet(config);
    if (!card || !inBox) return {};
    return Goods{card->Translate(card->Name_TxLocalize), inBox->UISpriteBig, inBox->Rarity};
}

std::optional<Goods> FindCharacter(const std::string& config) {
    if (!PropertyConfig::Instance->ContainsKey(config)) return {};
    auto* names = BaseTxLocalizeConfig::Instance->TryGet(config);
    bool hasName = names && !names->value1_TxLocalize.empty();
    auto* look = SkinConfig::Instance->TryGet(config);
    return Goods{hasName ? names->Translate(names->value1_TxLocalize[0]) : config,
                 HeadIconUtil::GetHeadIconPath(config), look ? look->Rarity : 0};
}

std::optional<Goods> FindSkin(const std::string& config) {
    auto* row = SkinConfig::Instance->TryGet(config);
    if (!row) return {};
    std::string character;
    int number;
    Utils::GetBaseStrAndLevel(config, character, number);
    return Goods{row->Translate(row->Name_TxLocalize), HeadIconUtil::GetHeadIconPath(character, number),
                 row->Rarity};
}

std::optional<Goods> FindPet(const std::string& config) {
    auto* row = PetConfig::Instance->TryGet(config);
    if (!row) return {};
    return Goods{row->Translate(row->Name_TxLocalize), row->HeadPath, 3};
}

std::optional<Goods> FindMaterial(int type, int iconType) {
    auto* row = MaterialConfig::Instance->TryGet(type);
    if (!row) return {};
    const std::string* icons[] = {&row->UISpritePathSmall, &row->UISpritePathBig, &row->UIShopSprite};
    std::string icon = *icons[iconType];
    for (auto* other : icons) {
        if (icon.empty()) icon = *other;
    }
    return Goods{row->Translate(row->Name_TxLocalize), icon, row->Rarity};
}

const NewTreasureConfig::Row* FindBoxRow(const std::string& config) {
    int id = 0;
    bool isNumber = std::from_chars(config.data(), config.data() + config.size(), id).ec == std::errc();
    auto* row = isNumber ? NewTreasureConfig::Instance->TryGet(id) : nullptr;
    return row && !row->ForUIType.empty() ? row : nullptr;
}

// A box has the picture of the first thing that may be inside.
std::optional<Goods> FindBox(const std::string& config, int iconType) {
    auto* row = FindBoxRow(config);
    if (!row) return {};
    auto inside = FindMaterial(row->ForUIType[0], iconType);
    return Goods{row->Translate("未知"), inside ? inside->icon : "", row->Rarity};
}

// For goods with a table of their own: which text of the row "MaterialTypeName" names their kind.
struct KindName {
    int index;
    bool followsRarity;  // "传说皮肤"
};
const std::map<GoodsType, KindName> kindNames = {
    {GoodsType::Card, {9, true}},        {GoodsType::Character, {10, true}},
    {GoodsType::Skin, {11, true}},       {GoodsType::Relic, {19, false}},
    {GoodsType::ShipEffect, {7, false}}, {GoodsType::BirthEffect, {8, true}},
    {GoodsType::Head, {12, true}},       {GoodsType::HeadFrame, {13, true}},
    {GoodsType::Pet, {14, false}},       {GoodsType::TrailEffect, {16, true}},
    {GoodsType::Emoji, {17, true}},      {GoodsType::Title, {20, true}},
};

constexpr const char* moneyRange = "MoneyIconTypeScope";

// The same for materials, by their ids. Rows of BaseSettingConfig give the ranges; the first that fits
// counts.
struct RangeName {
    const char* range;
    KindName name;
};
constexpr RangeName rangeNames[] = {{"ForgeIconTypeScope", {1, false}},
                                    {"DrawingIconTypeScope", {2, false}},
                                    {moneyRange, {0, false}},
                                    {"ActivityIconTypeScope", {3, false}},
                                    {"BadgeIconTypeScope", {4, false}},
                                    {"CardFrageIconTypeScope", {5, false}},
                                    {"FactorIconTypeScope", {6, false}},
                                    {"MaterialTypeForUIScope", {0, false}},
                                    {"TreasureTypeScope", {0, false}},
                                    {"SigilIconTypeScope", {15, true}}};

bool IsInRange(int type, const char* range) {
    auto* row = BaseSettingConfig::Instance->TryGet(range);
    if (!row) return false;
    int low = row->Value3.at(0), high = row->Value3.at(1);
    if (low > high) low = -low, high = -high;  // some rows are written like that
    return (low <= type && type <= high) || std::ranges::count(row->Value4, type) > 0;
}

KindName NameOfKind(int type) {
    const auto kind = kindNames.find(GoodsType{type});
    if (kind != kindNames.end()) return kind->second;
    if (UIUtils::IsRelicPiece(type)) return {18, false};
    for (const RangeName& one : rangeNames) {
        if (IsInRange(type, one.range)) return one.name;
    }
    return {0, false};
}

}  // namespace

std::optional<Goods> UIUtils::FindGoods(int type, const std::string& config, int iconType) {
    switch (GoodsType{type}) {
        case GoodsType::Card:
            return FindCard(config);
        case GoodsType::Character:
            return FindCharacter(config);
        case GoodsType::Skin:
            return FindSkin(config);
        case GoodsType::Relic: {
            using Row = RelicsConfig::Row;
            return Find<RelicsConfig>(config, &Row::Name_TxLocalize, &Row::UISpriteBig, &Row::Rarity);
        }
        case GoodsType::ShipEffect: {
            using Row = ShipBodyEffectConfig::Row;
            return Find<ShipBodyEffectConfig>(config, &Row::ShipBodyName_TxLocalize,
                                              &Row::ShipEffectUISpritePath, &Row::Rarity);
        }
        case GoodsType::BirthEffect: {
            using Row = BirthAndEesurrectionEffectConfig::Row;
            return Find<BirthAndEesurrectionEffectConfig>(config, &Row::EffectName_TxLocalize,
                                                          &Row::EffectUiSpritePath, &Row::Rarity);
        }
        case GoodsType::Head: {
            using Row = PlayerHeadConfig::Row;
            return Find<PlayerHeadConfig>(config, &Row::Name_TxLocalize, &Row::SpritePath, &Row::Rarity);
        }
        case GoodsType::HeadFrame: {
            using Row = PlayerHeadFrameConfig::Row;
            return Find<PlayerHeadFrameConfig>(config, &Row::Name_TxLocalize, &Row::SpritePath, &Row::Rarity);
        }
        case GoodsType::Pet:
            return FindPet(config);
        case GoodsType::Box:
            return FindBox(config, iconType);
        case GoodsType::TrailEffect: {
            using Row = PlayerTrailEffectConfig::Row;
            return Find<PlayerTrailEffectConfig>(config, &Row::EffectName_TxLocalize,
                                                 &Row::EffectUiSpritePath, &Row::Rarity);
        }
        case GoodsType::Emoji: {
            using Row = PlayerEmojiConfig::Row;
            return Find<PlayerEmojiConfig>(config, &Row::Name_TxLocalize, &Row::SpritePath, &Row::Rarity);
        }
        case GoodsType::Title: {
            using Row = PlayerTitleConfig::Row;
            return Find<PlayerTitleConfig>(config, &Row::Name_TxLocalize, &Row::OutsideImage, &Row::Rarity);
        }
        default:
            return FindMaterial(type, iconType);
    }
}

Color UIUtils::GetGameItemColor(int rarity) {
    if (const Rarity* found = FindRarity(rarity)) return Utils::Int2Color(found->color);
    Log::Error("GetCardColor没有Rarity：{0}", rarity);
    return {0, 0, 0, 1};
}

std::string UIUtils::GetGameItemColorStr(int rarity) {
    if (const Rarity* found = FindRarity(rarity)) return Utils::GetTranslationSafely(found->term);
    Log::Error("GetGameItemColorStr没有Rarity：{0}", rarity);
    return "错误";
}

Color UIUtils::GetMoneyColorNew(int moneyType) {
    auto* row = MaterialConfig::Instance->Get(moneyType);
    return row->SpecialColor == -1 ? GetGameItemColor(row->Rarity) : Utils::Int2Color(row->SpecialColor);
}

bool UIUtils::IsRelicPiece(int type) { return type >= 300000 && type <= 399999; }

int UIUtils::GetMaterialRarity(int type, const std::string& config) {
    const GoodsType kind{type};
    if (kind == GoodsType::Pet) return 0;
    if (kind == GoodsType::Box) {
        auto* box = FindBoxRow(config);
        return box ? GetMaterialRarity(box->ForUIType[0], "") : 0;
    }
    const bool countsAsItsKind = kind == GoodsType::Relic || kind == GoodsType::TrailEffect ||
                                 kind == GoodsType::Emoji || kind == GoodsType::Title;
    auto goods = countsAsItsKind ? FindMaterial(type, 0) : FindGoods(type, config);
    return goods ? goods->rarity : 0;
}

void UIUtils::SetItemName(const std::string& config, int type, Widget& text, bool isColor) {
    auto goods = FindGoods(type, config);
    text.text = goods ? goods->name : config;
    if (isColor) text.textColor = GetGameItemColor(goods ? goods->rarity : 0);
}

void UIUtils::SetMaterialColorByRarity(const std::string& config, int type, Widget& text) {
    if (GoodsType{type} == GoodsType::Box) {
        if (auto* box = FindBoxRow(config)) SetMaterialColorByRarity("", box->ForUIType[0], text);
        return;
    }
    auto goods = FindGoods(type, config);
    if (!goods) return;
    const KindName kind = NameOfKind(type);
    text.text = (kind.followsRarity ? GetGameItemColorStr(goods->rarity) : "") +
                FastGetBaseTxLocalizeConfigLocalize("MaterialTypeName", kind.index);
    text.textColor = IsInRange(type, moneyRange) ? GetMoneyColorNew(type) : GetGameItemColor(goods->rarity);
}

std::string UIUtils::GetPetSigilTypeName(int type) {
    static constexpr const char* names[] = {"力印", "法印", "护印", "魂印"};
    return type >= 1 && type <= std::ssize(names) ? Utils::GetTranslationSafely(names[type - 1]) : "";
}

}  // namespace vobrk
