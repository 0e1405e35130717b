#include "game/panels/relics/RelicsInfomationPanel.h"

#include <algorithm>

#include "game/account/relics/RelicsUtils.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/HearOnlyLater.h"
#include "game/ui/Toast.h"
#include "game/ui/goods/Goods.h"

// Shows a relic, and what its set gives. Its levels and stars are in RelicsRaising.cpp.
namespace vobrk {

namespace {

const auto registered = PanelClass<RelicsInfomationPanel>().Sample("Hunter_Tooth", true);

std::string RarityOf(int rarity) {
    const char* names[] = {"稀有", "史诗", "传说", "绝世"};
    const bool isKnown = rarity >= 1 && rarity <= std::ssize(names);
    return Utils::GetTranslationSafely(isKnown ? names[rarity - 1] + std::string("藏品") : "藏品");
}

}  // namespace

const MyRelicsData& RelicsInfomationPanel::Relic() const { return RelicsUtils::All().at(relicId); }
const RelicsUpgradeConfigRow& RelicsInfomationPanel::Prices() const {
    return *RelicsUpgradeConfig::Instance->Get(relicId);
}

void RelicsInfomationPanel::Awake() {
    BaseUIPanel::Awake();
    backBtn->SetClick([this] { Open(Info); });
    enhanceBtn->SetClick([this] { view == Enhance ? OnEnhanceBtnClick() : Open(Enhance); });
    upStarBtn->SetClick([this] { view == UpStar ? OnUpStarBtnClick() : Open(UpStar); });
    checkAuto->SetClick([this] {
        isAutoCompose = !isAutoCompose;
        UpdateView();
    });
    piecesChoosePanel->onChoose = [this](const RelicPrices::Costs& chosen) {
        chosenPieces = chosen;
        UpdateView();
    };
    OnReply<S2C_RelicsDatas>([this](const S2C_RelicsDatas& reply) { OnLevelUpRelicsDataCallback(reply); });
    OnReply<S2C_OpenBox>([this](const S2C_OpenBox& reply) {
        if (reply.rtCode == ApiMessage::NotEnough) Toast("材料不足");
        if (reply.rtCode != ApiMessage::Success) return;
        combinePanel->Hide();
        UpdateView();
    });
}

void RelicsInfomationPanel::ShowWithParams(std::string id, bool isStrength) {
    relicId = std::move(id);
    isStrengthClick = isStrength;
    levelUpType = Info;
    Show();
    Open(Info);
}

void RelicsInfomationPanel::OnHide() {
    combinePanel->Hide();
    piecesChoosePanel->Hide();
}

void RelicsInfomationPanel::Open(View newView) {
    view = newView;
    chosenPieces.clear();
    UpdateView();
    HearOnlyLater(*this, secondsOfDoubleTap);  // its buttons pay
}

void RelicsInfomationPanel::UpdateView() {
    if (relicId.empty()) return;
    UpdateFace();
    InfoPart->SetActive(view == Info);
    enhancePart->SetActive(view != Info);
    limitTips->SetActive(false);
    btnGroupPart->SetActive(isStrengthClick && Relic().complete);
    backBtn->SetActive(view != Info);
    enhanceBtn->SetActive(view != UpStar && !IsOnlyUpStar());
    noenhanceTips->SetActive(view == Info && IsOnlyUpStar());
    upStarBtn->SetActive(view != Enhance);
    upStarBtn->text =
        Utils::GetTranslationSafely(Relic().star == RelicPrices::starsToAwake ? "觉醒" : "升星");
    Red->SetActive(Relic().CanUpStar());
    view == Info ? UpdateInfoPanel() : view == Enhance ? UpdateEnhancePanel() : UpdateUpStarPanel();
}

void RelicsInfomationPanel::UpdateFace() {
    const MyRelicsData& relic = Relic();
    const RelicsConfigRow& row = *relic.relicsRow;
    const std::string name = row.Translate(row.Name_TxLocalize);
    const bool isAwake = relic.star >= RelicPrices::mostStars;
    relicName->text = relic.complete && !IsOnlyUpStar() ? Text("{0}+{1}", name, relic.level) : name;
    relicRarity->text = RarityOf(row.Rarity);
    relicsBg->SetSprite(Text("Panels/slot_{0}", row.Rarity));
    relicIcon->SetSprite(row.UISpriteBig);
    infoAwakeImg->SetActive(isAwake);
    starsGroup->SetActive(!isAwake);
    starsGroup->Show(relic.star);
    piecesNum->text = Utils::FormatTerm("遗物碎片数量", relic.Pieces());
}

void RelicsInfomationPanel::UpdateInfoPanel() {
    const MyRelicsData& relic = Relic();
    const RelicsConfigRow& row = *relic.relicsRow;
    const float total = relic.GetRelicsValue();
    effectInfo->text =
        RelicsUtils::GetEffectStr(row, relic.HasCondition() ? relic.ValueOfOne(relic.star) : total);
    if (relic.HasCondition())
        effectInfo->text += Utils::FormatTerm("藏品累计效果", relic.ConditionNum(),
                                              relic.LimitAt(relic.level), RelicsUtils::ValueText(row, total));
    const auto* set = RelicsSetConfig::Instance->TryGet(row.RelicsSetID);
    CombinationPart->SetActive(set);
    noneCombination->SetActive(!set && isStrengthClick);
    if (set) UpdateSet(*set);
}

void RelicsInfomationPanel::UpdateSet(const RelicsSetConfigRow& set) {
    constexpr float pale = 0.5f;
    int owned = 0, lowestStar = RelicPrices::mostStars;
    comRelic.Fill(set.RelicsID, [&](SetRelic& item, const std::string& id, int) {
        const MyRelicsData& relic = RelicsUtils::All().at(id);
        const RelicsConfigRow& row = *relic.relicsRow;
        owned += relic.complete;
        lowestStar = std::min(lowestStar, relic.complete ? relic.star : -1);
        item.Icon->SetSprite(row.UISpriteBig);
        item.Name->text = row.Translate(row.Name_TxLocalize);
        item.Icon->alpha = item.Name->alpha = relic.complete ? 1 : pale;
        item.SetClick([this, id] {
            relicId = id;
            Open(Info);
        });
    });
    comNameAndNum->text =
        Text("{0}（{1}/{2}）", set.Translate(set.SetName_TxLocalize), owned, set.RelicsID.size());
    const int needed[] = {0, 3, RelicPrices::mostStars};
    const char* stages[] = {"套装齐全", "套装3星", "套装觉醒"};
    setEffect.Fill(set.Introduction_TxLocalize, [&](EffectItem& item, const std::string& words, int index) {
        const auto stage = static_cast<size_t>(index);
        if (stage >= std::size(needed)) return item.SetActive(false);
        item.EffectName->text = Utils::GetTranslationSafely(stages[stage]);
        item.EffectInfo->text = set.Translate(words);
        item.EffectName->alpha = item.EffectInfo->alpha = lowestStar >= needed[stage] ? 1 : pale;
    });
}

}  // namespace vobrk
