// Raises a relic's level or stars: shows the values before and after, and the costs.
#include <algorithm>

#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Relics.h"
#include "game/core/TextUtils.h"
#include "game/panels/relics/RelicsInfomationPanel.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

using RelicPrices::Cost, RelicPrices::Costs, RelicPrices::mostStars, RelicPrices::starsToAwake;

// A good that stands for the pieces of any relic of a rarity.
int AnyPieceOf(int rarity) { return -142 - rarity; }

int Sum(const Costs& costs) {
    int sum = 0;
    for (const Cost& cost : costs) sum += cost.num;
    return sum;
}

bool IsAllThere(const Costs& costs) {
    return std::ranges::all_of(
        costs, [](const Cost& cost) { return Utils::GetMoneyNum(cost.material) >= cost.num; });
}

std::string Joined(const BaseProtocol::Ints& numbers) {
    std::string text;
    for (int number : numbers) text += (text.empty() ? "" : ";") + std::to_string(number);
    return text;
}

}  // namespace

void RelicsInfomationPanel::EnhanceEffectItem::ShowItem(const std::string& name, const std::string& now,
                                                        const std::string& next) {
    const bool changes = now != next;
    EffectInfo->text = name;
    CurrentLevel->SetActive(changes);
    CurrentLevel->text = now;
    arrow->SetActive(changes);
    NextLevel->text = next;
    NextLevel->SetSprite(changes ? "Panels/pill_gold" : "Panels/field");
    NextLevel->textColor = changes ? Utils::Int2Color(0x3C1E04) : Utils::Int2Color(0xE9ECF5);
}

void RelicsInfomationPanel::UpdateEnhanceEffectItem(int toLevel, int toStar) {
    struct Effect {
        std::string name, now, next;
    };
    const MyRelicsData& relic = Relic();
    const RelicsConfigRow& row = *relic.relicsRow;
    const std::string what = row.Translate(row.Introduction_TxLocalize);
    const bool hasCondition = relic.HasCondition();
    std::vector<Effect> effects{{(hasCondition ? Utils::GetTranslationSafely("合计") : "") + what,
                                 RelicsUtils::ValueText(row, relic.GetRelicsValue()),
                                 RelicsUtils::ValueText(row, relic.ValueAt(toLevel, toStar))}};
    if (hasCondition) {
        const int met = relic.ConditionNum();
        effects.push_back({Utils::GetTranslationSafely("每层") + what,
                           Text("{0}", relic.ValueOfOne(relic.star)), Text("{0}", relic.ValueOfOne(toStar))});
        effects.push_back({Utils::GetTranslationSafely("触发次数"),
                           Text("{0}/{1}", met, relic.LimitAt(relic.level)),
                           Text("{0}/{1}", met, relic.LimitAt(toLevel))});
    }
    relicsEffectInfo.Fill(effects, [](EnhanceEffectItem& item, const Effect& effect, int) {
        item.ShowItem(effect.name, effect.now, effect.next);
    });
}

// The relic can't be raised any further.
void RelicsInfomationPanel::ShowEnd(const char* words) {
    UpdateEnhanceEffectItem(Relic().level, Relic().star);
    enhanceBtn->SetActive(false);
    upStarBtn->SetActive(false);
    limitTips->SetActive(true);
    limitTips->text = Utils::GetTranslationSafely(words);
}

void RelicsInfomationPanel::AddMaterial(int material, int have, int need, RelicMaterial::Look look) {
    materials.push_back({material, have, need, look});
}

void RelicsInfomationPanel::FillMaterials() {
    needMaterial.Fill(materials, [this](RelicMaterial& item, const Shown& one, int) {
        item.Show(one.material, one.have, one.need, one.look);
        item.goodsItem->SetClick([this, material = one.material] { OnMaterial(material); });
    });
}

void RelicsInfomationPanel::OnMaterial(int material) {
    const MyRelicsData& relic = Relic();
    const auto shown = std::ranges::find(materials, material, &Shown::material);
    if (shown == materials.end()) return;
    if (RelicPrices::RecipeOf(material))
        combinePanel->ShowFor(material, std::max(1, shown->need - shown->have));
    if (material == AnyPieceOf(relic.relicsRow->Rarity))
        piecesChoosePanel->ShowFor(relic.PiecesToAwake(), shown->need);
}

// --- Levels

void RelicsInfomationPanel::UpdateEnhancePanel() {
    const MyRelicsData& relic = Relic();
    const Costs costs = RelicPrices::OfLevel(Prices(), relic.level);
    levelUpTitle->text = Utils::GetTranslationSafely("强化效果");
    enhanceGroup->SetActive(!costs.empty());
    upStarGroup->SetActive(false);
    currentLevel->text = Text("+{0}", relic.level);
    nextLevel->text = Text("+{0}", relic.level + 1);
    materials.clear();
    const auto made = RelicPrices::WithMaking(costs, &Utils::GetMoneyNum);
    for (const Cost& cost : costs) {
        const int have = Utils::GetMoneyNum(cost.material);
        const bool canBeMade = made && RelicPrices::RecipeOf(cost.material);
        AddMaterial(cost.material, have, cost.num,
                    have >= cost.num ? RelicMaterial::Enough
                    : canBeMade      ? RelicMaterial::CanBeMade
                                     : RelicMaterial::Short);
    }
    FillMaterials();
    checkAuto->SetActive(!costs.empty());
    autoComposeImg->SetActive(isAutoCompose);
    const bool makes = isAutoCompose && made && !IsAllThere(costs);
    takesText->text = makes ? Utils::FormatTerm("共消耗{0}", NamesOf(*made)) : "";
    costs.empty() ? ShowEnd("藏品已达强化上限！") : UpdateEnhanceEffectItem(relic.level + 1, relic.star);
}

void RelicsInfomationPanel::OnEnhanceBtnClick() {
    const Costs costs = RelicPrices::OfLevel(Prices(), Relic().level);
    const auto made = RelicPrices::WithMaking(costs, &Utils::GetMoneyNum);
    if (costs.empty()) return;
    if (IsAllThere(costs)) return AskToLevelUp(Enhance, costs);
    if (isAutoCompose && made) return AskToLevelUp(Enhance, *made);
    Toast("材料不足");
}

// --- Stars

void RelicsInfomationPanel::UpdateUpStarPanel() {
    const MyRelicsData& relic = Relic();
    const RelicsConfigRow& row = *relic.relicsRow;
    const bool isAwake = relic.star >= mostStars, awakes = relic.star == starsToAwake;
    levelUpTitle->text = Utils::GetTranslationSafely("升星效果");
    enhanceGroup->SetActive(false);
    upStarGroup->SetActive(!isAwake);
    starsGroup1->Show(relic.star);
    starsGroup2->SetActive(!awakes);
    starsGroup2->Show(relic.star + 1);
    upStarAwakeImg->SetActive(awakes);
    checkAuto->SetActive(false);
    takesText->text = "";
    materials.clear();
    if (!isAwake) {
        const int need = Prices().Num4.at(static_cast<size_t>(relic.star)), have = relic.Pieces();
        AddMaterial(row.MaterialConfig, have, need,
                    have >= need ? RelicMaterial::Enough : RelicMaterial::Short);
    }
    if (awakes) {
        const int need = Prices().Num5.at(starsToAwake), chosen = Sum(chosenPieces);
        const bool canChoose = Sum(relic.PiecesToAwake()) >= need;
        AddMaterial(AnyPieceOf(row.Rarity), chosen, need,
                    chosen >= need ? RelicMaterial::Enough
                    : canChoose    ? RelicMaterial::CanBeMade
                                   : RelicMaterial::Short);
        takesText->text = chosen > 0 ? Utils::FormatTerm("另消耗{0}", NamesOf(chosenPieces))
                                     : Utils::GetTranslationSafely("点击选择觉醒碎片");
    }
    FillMaterials();
    if (awakes) needMaterial[1].goodsItem->tipsTxt->text = Utils::GetTranslationSafely("选择");
    isAwake ? ShowEnd("该藏品已觉醒！") : UpdateEnhanceEffectItem(relic.level, relic.star + 1);
}

void RelicsInfomationPanel::OnUpStarBtnClick() {
    const MyRelicsData& relic = Relic();
    const bool awakes = relic.star == starsToAwake;
    if (!relic.CanUpStar() || (awakes && Sum(chosenPieces) < Prices().Num5.at(starsToAwake)))
        return Toast("材料不足");
    AskToLevelUp(UpStar, awakes ? chosenPieces : Costs());
}

// --- The service

void RelicsInfomationPanel::AskToLevelUp(View kind, const Costs& costs) {
    if (raising) return;
    const MyRelicsData& relic = Relic();
    C2S_RelicsLevelUp request;
    request.relicsID = {relicId};
    request.isStar = kind == UpStar;
    for (const Cost& cost : costs) {
        request.materialID.push_back(cost.material);
        request.materialNum.push_back(cost.num);
    }
    const std::string ids = Joined(request.materialID), nums = Joined(request.materialNum);
    if (kind == Enhance) {
        LogManager::LogEventToServer(30033, {"0", std::to_string(relic.level + 1), ids, ids, nums});
    } else if (relic.star == starsToAwake) {
        LogManager::LogEventToServer(30035, {"0", std::to_string(relic.relicsRow->MaterialConfig),
                                             std::to_string(Prices().Num5.at(starsToAwake)), ids, nums});
    } else {
        LogManager::LogEventToServer(30037, {"0", std::to_string(relic.star + 1), ids, ids, nums});
    }
    levelUpType = kind;
    raising.Ask<S2C_RelicsDatas>(request);
}

void RelicsInfomationPanel::OnLevelUpRelicsDataCallback(const S2C_RelicsDatas& reply) {
    const View asked = std::exchange(levelUpType, Info);
    if (reply.rtCode == ApiMessage::NotEnough) Toast("材料不足");
    if (reply.rtCode != ApiMessage::Success) return;
    chosenPieces.clear();
    UpdateView();
    if (asked != Info) Toast(asked == UpStar ? "升星成功" : "强化成功");
}

}  // namespace vobrk
