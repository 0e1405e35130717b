#include "game/panels/rewards/OpenedTreasure.h"

#include <stdexcept>

#include "engine/base/BaseTypeTranslate.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Modes.h"
#include "game/core/TextUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

using Utils::GetTranslationSafely;

constexpr int upgrade = 11;

// The goods types for the kinds from 9 on.
constexpr GoodsType goodsTypes[] = {GoodsType::ShipEffect,  GoodsType::BirthEffect, {},
                                    GoodsType::Head,        GoodsType::HeadFrame,   GoodsType::Pet,
                                    GoodsType::TrailEffect, GoodsType::Emoji};

std::string Counted(int number, const char* unit) {
    return std::to_string(number) + GetTranslationSafely(unit);
}

std::string NameOf(GoodsType type, const std::string& config) {
    auto goods = UIUtils::FindGoods(static_cast<int>(type), config);
    return goods ? goods->name : config;
}

std::string MaterialText(const OpenTreasureItemConfigRow& row, std::string& typeName, int number) {
    const auto& material = *MaterialConfig::Instance->Get(BaseTypeTranslate::ToInt(row.itemId));
    const std::string name = material.Translate(material.Name_TxLocalize);
    typeName = material.Translate(material.TypeName_TxLocalize);
    constexpr int advance = 18;
    if (row.Type == upgrade)
        return name + " " + GetTranslationSafely(material.ID == advance ? "进阶" : "提升");
    return name + " " + Counted(number, "个");
}

}  // namespace

std::string UIUtils::GetOpenTreasureItemName(const OpenTreasureItemConfigRow& row, std::string& typeName,
                                             int diamonNum) {
    const int number = diamonNum != -1 ? diamonNum : row.RangeNum.empty() ? 0 : row.RangeNum[0];
    auto named = [&](const char* kind, std::string name) {
        typeName = GetTranslationSafely(kind);
        return name;
    };
    switch (row.Type) {
        case 0:
            return named("钻石", Counted(number, "枚"));
        case 1:
            return named("皮肤", NameOf(GoodsType::Skin, row.itemId));
        case 2:
            return named("角色", NameOf(GoodsType::Character, row.itemId));
        case 3: {
            const auto& unlocked = *UnlockItemConfig::Instance->Get(BaseTypeTranslate::ToInt(row.itemId));
            return named(unlocked.Type == 0   ? "游戏地图"
                         : unlocked.Type == 1 ? "游戏功能"
                                              : "游戏模式",
                         unlocked.Translate(unlocked.Name_TxLocalize));
        }
        case 4: {
            const auto& school = *CardPackageConfig::Instance->Get(row.itemId);
            return named("卡牌流派", school.Translate(school.Name_TxLocalize));
        }
        case 5: {
            const auto& card = *CardConfig::Instance->Get(row.itemId);
            return named("卡牌", card.Translate(card.Name_TxLocalize));
        }
        case 6:
            return named("魔晶", Counted(number, "个"));
        case 7:
            throw std::logic_error("Type == 7暂无实现");
        case 8:
            if (diamonNum == -1 && number == 0) {
                MaterialText(row, typeName, number);
                return GetTranslationSafely("碎片转换为神粹");
            }
            return MaterialText(row, typeName, number);
        case upgrade:
            return MaterialText(row, typeName, number);
    }
    if (const int kind = row.Type - 9; kind >= 0 && kind < std::ssize(goodsTypes)) {
        typeName = NameOf(goodsTypes[kind], row.itemId);
        return typeName + Counted(1, "个");
    }
    Log::Error("GetOpenTreasureItemName没有type：{0}", row.Type);
    typeName = "错误";
    return "";
}

std::optional<Goods> UIUtils::FindOpenTreasureGoods(const OpenTreasureItemConfigRow& row) {
    constexpr int big = 1;
    constexpr int diamond = 0, crystal = 4;
    auto find = [&](GoodsType type) { return FindGoods(static_cast<int>(type), row.itemId); };
    switch (row.Type) {
        case 0:
            return FindGoods(diamond, "", big);
        case 1:
            return find(GoodsType::Skin);
        case 2:
            return find(GoodsType::Character);
        case 5:
            return find(GoodsType::Card);
        case 6:
            return FindGoods(crystal, "", big);
        case 8:
        case upgrade:
            return FindGoods(BaseTypeTranslate::ToInt(row.itemId), "", big);
    }
    const int kind = row.Type - 9;
    if (kind >= 0 && kind < std::ssize(goodsTypes)) return find(goodsTypes[kind]);
    return {};
}

}  // namespace vobrk
