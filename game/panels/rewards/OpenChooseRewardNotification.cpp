#include "game/panels/rewards/OpenChooseRewardNotification.h"

#include <algorithm>
#include <numeric>

#include "game/account/LostAnswer.h"
#include "game/account/Send.h"
#include "game/account/connection/LogManager.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

static const auto registered = PanelClass<OpenChooseRewardNotification>().Sample(100001, 2);

void OpenChooseRewardNotification::Awake() {
    BaseUIPanel::Awake();
    sureBtn->SetClick([this] { OnSureBtnClick(); });
}

void OpenChooseRewardNotification::ShowWithParams(int chooseGiftID, int chooseGiftNum) {
    box = NewTreasureConfig::Instance->Get(chooseGiftID);
    curGiftCount = chooseGiftNum;
    Show();
    UIUtils::PlaySound("UITreasureDiamondSoundEffect");
    tipsText->text = Utils::FormatTerm("从以下奖励中选择<color=#E09C3A>{0}</color>项获取", curGiftCount);
    chosen.assign(box->NewTreasureItemConfig.size(), 0);
    chooseItem.Fill(chosen,
                    [this](ChooseItem& item, int, int index) { ShowItem(item, static_cast<size_t>(index)); });
    FitTo(chooseItem.Count());
    ShowChoice();
}

// Centres a few things. More than two rows must be scrolled.
void OpenChooseRewardNotification::FitTo(int count) {
    constexpr int columns = 5;
    constexpr float width = 178, height = 236, around = 226;
    bGRtf->sizeDelta.y = around + height * (count > columns ? 2 : 1);
    scrollView->sizeDelta.x = width * static_cast<float>(std::min(columns, count)) - 10;
    scrollView->SetNormalizedPosition({0, 1});
}

void OpenChooseRewardNotification::ShowItem(ChooseItem& item, size_t index) {
    const std::string config = index < box->ForUIConfig.size() ? box->ForUIConfig[index] : "";
    item.goodsItem->InitGoodsItem({box->ForUIType.at(index), config, box->ForUINum.at(index)});
    item.nameText->text = NameOf(index, config);
    item.SetClick([this, index] { OnClick(index); });
    item.goodsItem->SetClick([this, index] { OnClick(index); });
    item.chooseNode->SetClick([] {});  // so that a press beside its buttons does nothing
    item.count.onChange = [this, index](int count) {
        chosen[index] = count;
        ShowChoice();
    };
}

// A box may have names of its own for the things in it.
std::string OpenChooseRewardNotification::NameOf(size_t index, const std::string& config) const {
    const int type = box->ForUIType[index];
    const GoodsType kind{type};
    const bool hasItsName = kind == GoodsType::Card || kind == GoodsType::Skin || kind == GoodsType::Relic;
    const auto& names = box->ItemName_TxLocalize;
    if (!hasItsName && !names.empty()) return index < names.size() ? box->Translate(names[index]) : "";
    const auto goods = UIUtils::FindGoods(type, config);
    return goods ? goods->name : "";
}

int OpenChooseRewardNotification::Total() const { return std::accumulate(chosen.begin(), chosen.end(), 0); }

void OpenChooseRewardNotification::ShowChoice() {
    const int total = Total();
    for (size_t i = 0; i < chosen.size(); i++) {
        ChooseItem& item = chooseItem[static_cast<int>(i)];
        const bool isChosen = chosen[i] > 0, isCounted = isChosen && curGiftCount > 1;
        item.chooseImg->SetActive(isChosen);
        item.chooseNode->SetActive(isCounted);
        item.nameText->SetActive(!isCounted);
        if (isChosen) item.count.SetRange(1, chosen[i] + curGiftCount - total);
    }
    Utils::SetUsable(*sureBtn, total > 0);
    totalText->text = Text("{0}/{1}", total, curGiftCount);
}

void OpenChooseRewardNotification::OnClick(size_t index) {
    const bool isSingle = curGiftCount == 1, isTakenBack = !isSingle && chosen[index] > 0;
    if (isSingle) chosen.assign(chosen.size(), 0);
    if (!isTakenBack && Total() >= curGiftCount) return;
    chosen[index] = isTakenBack ? 0 : 1;
    if (!isTakenBack) chooseItem[static_cast<int>(index)].count.SetValue(1);
    ShowChoice();
}

void OpenChooseRewardNotification::OnSureBtnClick() {
    if (!IsShow() || Total() == 0) return;
    constexpr int boxOpened = 50015;
    C2S_OpenChooseBox choice;
    choice.boxID = box->ID;
    for (size_t i = 0; i < chosen.size(); i++) {
        if (chosen[i] == 0) continue;
        const auto& item = *NewTreasureItemConfig::Instance->Get(box->NewTreasureItemConfig[i]);
        choice.newTreasureItemID.push_back(item.ID);
        choice.numArray.push_back(chosen[i]);
        LogManager::LogEventToServer(boxOpened,
                                     {"0", std::to_string(box->ID), std::to_string(item.Type.at(0)),
                                      item.Config.empty() ? "" : item.Config[0], std::to_string(chosen[i])});
    }
    LostAnswer::Expect<S2C_OpenBox>();
    Send(choice);
    Hide();
}

}  // namespace vobrk
