#include "game/config/GoodsType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Relics.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

template <class Table, class Row = typename Table::Row>
std::string TextOf(const std::string& key, std::string Row::*column) {
    const Row* row = Table::Instance->TryGet(key);
    return row ? row->Translate(row->*column) : "";
}

UIUtils::Tip TipOf(int type, const std::string& config, bool detailContent) {
    auto* kind = MaterialConfig::Instance->TryGet(type);
    UIUtils::Tip tip;
    if (kind) tip = {kind->Translate(kind->Name_TxLocalize), kind->Translate(kind->Introduction_TxLocalize)};
    const bool isToldAsItsKind = GoodsType{type} == GoodsType::Pet || GoodsType{type} == GoodsType::Box;
    auto goods = UIUtils::FindGoods(type, config);
    if (!goods || isToldAsItsKind) return tip;
    tip.title = goods->name;
    switch (GoodsType{type}) {
        case GoodsType::Card:
            tip.content = detailContent ? TextOf<CardConfig>(config, &CardConfigRow::Introduction_TxLocalize)
                                        : TextOf<NewCardPackageConfig>(
                                              config, &NewCardPackageConfigRow::CardExplanation_TxLocalize);
            break;
        case GoodsType::Character:
        case GoodsType::Skin:
            tip.content = goods->name;
            break;
        case GoodsType::Relic: {
            const RelicsConfigRow& relic = *RelicsConfig::Instance->Get(config);
            tip.content = RelicsUtils::GetEffectStr(relic, relic.BaseBuffValue);
            break;
        }
        case GoodsType::ShipEffect:
            tip.content = Utils::GetTranslationSafely("Adornment_ark");
            break;
        case GoodsType::Head:
            tip.content = TextOf<PlayerHeadConfig>(config, &PlayerHeadConfigRow::Introduce_TxLocalize);
            break;
        case GoodsType::HeadFrame:
            tip.content =
                TextOf<PlayerHeadFrameConfig>(config, &PlayerHeadFrameConfigRow::Introduce_TxLocalize);
            break;
        case GoodsType::Title:
            tip.content = TextOf<PlayerTitleConfig>(config, &PlayerTitleConfigRow::Introduce_TxLocalize);
            break;
        default:
            break;
    }
    return tip;
}

}  // namespace

void UIUtils::SetItemTipsBtn(Widget& clickBtn, int type, const std::string& config, bool detailContent,
                             TipsPosition tipsPosition) {
    SetTipsBtn(
        clickBtn, [=] { return TipOf(type, config, detailContent); }, tipsPosition);
}

std::string RelicsUtils::ValueText(const RelicsConfigRow& row, float value) {
    constexpr int points = 1, percent = 2;
    if (row.PropertySuffix == points) return Utils::FormatTerm("{0}点", value);
    return Text("{0}{1}", value, row.PropertySuffix == percent ? "%" : "");
}

std::string RelicsUtils::GetEffectStr(const RelicsConfigRow& row, float value) {
    const std::string effect =
        Utils::FormatTerm("藏品单项效果", row.Translate(row.Introduction_TxLocalize), ValueText(row, value));
    if (row.EffectLevelCondition.empty()) return effect;
    return Text("{0},{1}", row.Translate(row.Condition_TxLocalize), effect);
}

}  // namespace vobrk
