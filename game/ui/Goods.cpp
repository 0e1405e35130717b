#include "game/ui/Goods.h"

#include <charconv>

#include "game/config/tables/Cards.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Texts.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"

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

std::string HeadOf(const std::string& character) { return "Heads/" + character; }

std::optional<Goods> FindCharacter(const std::string& config) {
    if (!PropertyConfig::Instance->ContainsKey(config)) return {};
    auto* names = BaseTxLocalizeConfig::Instance->TryGet(config);
    bool hasName = names && !names->value1_TxLocalize.empty();
    return Goods{hasName ? names->Translate(names->value1_TxLocalize[0]) : config, HeadOf(config), 0};
}

std::optional<Goods> FindSkin(const std::string& config) {
    auto* row = SkinConfig::Instance->TryGet(config);
    if (!row) return {};
    std::string character;
    int number;
    Utils::GetBaseStrAndLevel(config, character, number);
    return Goods{row->Translate(row->Name_TxLocalize), HeadOf(character), row->Rarity};
}

std::optional<Goods> FindPet(const std::string& config) {
    auto* row = PetConfig::Instance->TryGet(config);
    if (!row) return {};
    return Goods{row->Translate(row->Name_TxLocalize), row->HeadPath, 3};
}

std::optional<Goods> FindMaterial(int type) {
    auto* row = MaterialConfig::Instance->TryGet(type);
    if (!row) return {};
    std::string icon = row->UISpritePathSmall;
    for (auto* other : {&row->UISpritePathBig, &row->UIShopSprite}) {
        if (icon.empty()) icon = *other;
    }
    return Goods{row->Translate(row->Name_TxLocalize), icon, row->Rarity};
}

// Looks like the first thing that may be inside.
std::optional<Goods> FindBox(const std::string& config) {
    int id = 0;
    bool isNumber = std::from_chars(config.data(), config.data() + config.size(), id).ec == std::errc();
    auto* row = isNumber ? NewTreasureConfig::Instance->TryGet(id) : nullptr;
    if (!row || row->ForUIType.empty()) return {};
    auto inside = FindMaterial(row->ForUIType[0]);
    return Goods{row->Translate("未知"), inside ? inside->icon : "", row->Rarity};
}

}  // namespace

std::optional<Goods> UIUtils::FindGoods(int type, const std::string& config) {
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
            return FindBox(config);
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
            return FindMaterial(type);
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

void UIUtils::SetItemName(const std::string& config, int type, Widget& text, bool isColor) {
    auto goods = FindGoods(type, config);
    text.text = goods ? goods->name : config;
    if (isColor) text.textColor = GetGameItemColor(goods ? goods->rarity : 0);
}

void UIGoodsItem::InitGoodsItem(const UIGoodsItemData& data) {
    auto goods = UIUtils::FindGoods(data.Type, data.Config);
    iconImg->SetActive(goods.has_value());
    if (goods) iconImg->SetSprite(goods->icon);
    int rarity = goods && FindRarity(goods->rarity) ? goods->rarity : 0;
    Root()->GetComponent<Widget>()->SetSprite(Text("Panels/slot_{0}", rarity));
    numTxt->text = data.Num >= 2 ? std::to_string(data.Num) : "";
}

}  // namespace vobrk
