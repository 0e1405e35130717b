#include "game/ui/goods/Goods.h"

#include <charconv>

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

// By the columns of its table that hold name, picture and rarity.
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

// Looks like the first thing that may be inside.
std::optional<Goods> FindBox(const std::string& config, int iconType) {
    auto* row = FindBoxRow(config);
    if (!row) return {};
    auto inside = FindMaterial(row->ForUIType[0], iconType);
    return Goods{row->Translate("未知"), inside ? inside->icon : "", row->Rarity};
}

// The texts of the row "MaterialTypeName" for what has a table of its own.
struct KindName {
    int type;
    int index;
    bool followsRarity;  // "传说皮肤"
};
constexpr KindName kindNames[] = {{7, 9, true},    {8, 10, true},  {9, 11, true},  {10, 19, false},
                                  {21, 7, false},  {22, 8, true},  {24, 12, true}, {25, 13, true},
                                  {28, 14, false}, {33, 16, true}, {34, 17, true}, {41, 20, true}};

constexpr const char* moneyRange = "MoneyIconTypeScope";

// The same for materials, by the ranges of ids that rows of BaseSettingConfig may give; the first one counts.
struct RangeName {
    const char* range;
    int index;
    bool followsRarity;
};
constexpr RangeName rangeNames[] = {{"ForgeIconTypeScope", 1, false},
                                    {"DrawingIconTypeScope", 2, false},
                                    {moneyRange, 0, false},
                                    {"ActivityIconTypeScope", 3, false},
                                    {"BadgeIconTypeScope", 4, false},
                                    {"CardFrageIconTypeScope", 5, false},
                                    {"FactorIconTypeScope", 6, false},
                                    {"MaterialTypeForUIScope", 0, false},
                                    {"TreasureTypeScope", 0, false},
                                    {"SigilIconTypeScope", 15, true}};

bool IsInRange(int type, const char* range) {
    auto* row = BaseSettingConfig::Instance->TryGet(range);
    if (!row) return false;
    int low = row->Value3.at(0), high = row->Value3.at(1);
    if (low > high) low = -low, high = -high;  // so are some of them written
    return (low <= type && type <= high) || std::ranges::count(row->Value4, type) > 0;
}

KindName NameOfKind(int type) {
    for (const KindName& kind : kindNames) {
        if (kind.type == type) return kind;
    }
    if (UIUtils::IsRelicPiece(type)) return {type, 18, false};
    for (const RangeName& one : rangeNames) {
        if (IsInRange(type, one.range)) return {type, one.index, one.followsRarity};
    }
    return {type, 0, false};
}

}  // namespace

std::optional<Goods> UIUtils::FindGoods(int type, const std::string& config, int iconType) {
    switch (type) {
        case 7:
            return FindCard(config);
        case 8:
            return FindCharacter(config);
        case 9:
            return FindSkin(config);
        case 10: {
            using Row = RelicsConfig::Row;
            return Find<RelicsConfig>(config, &Row::Name_TxLocalize, &Row::UISpriteBig, &Row::Rarity);
        }
        case 21: {
            using Row = ShipBodyEffectConfig::Row;
            return Find<ShipBodyEffectConfig>(config, &Row::ShipBodyName_TxLocalize,
                                              &Row::ShipEffectUISpritePath, &Row::Rarity);
        }
        case 22: {
            using Row = BirthAndEesurrectionEffectConfig::Row;
            return Find<BirthAndEesurrectionEffectConfig>(config, &Row::EffectName_TxLocalize,
                                                          &Row::EffectUiSpritePath, &Row::Rarity);
        }
        case 24: {
            using Row = PlayerHeadConfig::Row;
            return Find<PlayerHeadConfig>(config, &Row::Name_TxLocalize, &Row::SpritePath, &Row::Rarity);
        }
        case 25: {
            using Row = PlayerHeadFrameConfig::Row;
            return Find<PlayerHeadFrameConfig>(config, &Row::Name_TxLocalize, &Row::SpritePath, &Row::Rarity);
        }
        case 28:
            return FindPet(config);
        case 30:
            return FindBox(config, iconType);
        case 33: {
            using Row = PlayerTrailEffectConfig::Row;
            return Find<PlayerTrailEffectConfig>(config, &Row::EffectName_TxLocalize,
                                                 &Row::EffectUiSpritePath, &Row::Rarity);
        }
        case 34: {
            using Row = PlayerEmojiConfig::Row;
            return Find<PlayerEmojiConfig>(config, &Row::Name_TxLocalize, &Row::SpritePath, &Row::Rarity);
        }
        case 41: {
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
    if (type == 28) return 0;
    if (type == 30) {
        auto* box = FindBoxRow(config);
        return box ? GetMaterialRarity(box->ForUIType[0], "") : 0;
    }
    const bool countsAsItsKind = type == 10 || type == 33 || type == 34 || type == 41;
    auto goods = countsAsItsKind ? FindMaterial(type, 0) : FindGoods(type, config);
    return goods ? goods->rarity : 0;
}

void UIUtils::SetItemName(const std::string& config, int type, Widget& text, bool isColor) {
    auto goods = FindGoods(type, config);
    text.text = goods ? goods->name : config;
    if (isColor) text.textColor = GetGameItemColor(goods ? goods->rarity : 0);
}

void UIUtils::SetMaterialColorByRarity(const std::string& config, int type, Widget& text) {
    if (type == 30) {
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
