#include "game/panels/backpack/BackpackView.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Difficulty.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

static const Kinds<Component>::Of<BackpackView> registered;

void BackpackView::Awake() {
    BaseSubPanel::Awake();
    Factors::FillStarFilter(*dropdown);
    UIUtils::FastSetMyDropDownImage(*dropdown, *down, "NewCardBoxNotiffiction/cardTypeSelectBoxOpenIcon_1",
                                    "NewCardBoxNotiffiction/cardTypeSelectBoxOpenIcon_0");
    dropdown->onValueChanged.Add(On(this, &BackpackView::OnFactorStarDropDown));
    sortbtn->AddClick([this] { OnSortBtnClick(); });
    maxbtn->AddClick([this] { OnMaxBtnClick(); });
    decomposebtn->AddClick([this] { OnDecomposeBtnClick(); });
    decomposenum.onChange = [this](int count) { SetDecomposeNum(count); };
    OnReply<S2C_SplitFactor>([this](const S2C_SplitFactor& reply) { OnSplitFactor(reply); });
}

void BackpackView::OnShow() {
    BaseSubPanel::OnShow();
    isSplitting = false;
    isMaxToMin = true;
    dropdown->SetValueWithoutNotify(0);
    OnFactorStarDropDown(0);
}

// --- The list

void BackpackView::OnFactorStarDropDown(int stars) {
    StarLevel = stars;
    scrollView->SetNormalizedPosition({0, 1});
    UpdateGrid();
    Select(FactorList.empty() ? 0 : FactorList[0]);
}

// The selected factor stays selected, wherever it moves in the list.
void BackpackView::OnSortBtnClick() {
    isMaxToMin = !isMaxToMin;
    UpdateGrid();
}

void BackpackView::UpdateGrid() {
    FactorList = Factors::Owned(UserDataManager::Instance()->materialDic);
    Factors::Sort(FactorList, isMaxToMin);
    const auto others = std::ranges::stable_partition(FactorList, [&](int id) {
        return StarLevel == 0 || FactorConfig::Instance->Get(id)->StarLevel == StarLevel;
    });
    Brilliance.Fill(std::ranges::subrange(FactorList.begin(), others.begin()),
                    [&](Factor& item, int id, int) {
                        item.ID = id;
                        item.Show(*FactorConfig::Instance->Get(id), Utils::GetMoneyNum(id));
                        item.light->SetActive(id == selected);
                        item.SetClick([this, id] {
                            if (!isSplitting) Select(id);
                        });
                    });
    none->SetActive(FactorList.empty());
    sortcontent->text = Factors::SortText(isMaxToMin);
    declinebtn->SetActive(isMaxToMin);
    risebtn->SetActive(!isMaxToMin);
}

void BackpackView::Select(int id) {
    selected = id;
    for (int i = 0; i < Brilliance.Count(); i++) Brilliance[i].light->SetActive(Brilliance[i].ID == id);
    factorexplanview->SetActive(id != 0);
    if (id == 0) return;
    details->ShowOne(*FactorConfig::Instance->Get(id));
    decomposenum.SetRange(0, Utils::GetMoneyNum(id));
    SetDecomposeNum(0);
}

// --- Splitting

void BackpackView::SetDecomposeNum(int count) {
    decomposenum.SetValue(count);
    getnum->text = std::to_string(FactorConfig::Instance->Get(selected)->FragmentsNum * decomposenum.Value());
}

void BackpackView::OnMaxBtnClick() { SetDecomposeNum(Utils::GetMoneyNum(selected)); }

void BackpackView::OnDecomposeBtnClick() {
    if (isSplitting || decomposenum.Value() < 1) return;
    isSplitting = true;
    C2S_SplitFactor request;
    request.factorID = selected;
    request.factorNum = decomposenum.Value();
    Send(request);
}

// The account already has the new numbers.
void BackpackView::OnSplitFactor(const S2C_SplitFactor& reply) {
    isSplitting = false;
    if (reply.rtCode != ApiMessage::Success) return;
    LogManager::LogEventToServer(30006,
                                 {"0", std::to_string(reply.factorID), std::to_string(reply.factorNum)});
    const int left = Utils::GetMoneyNum(reply.factorID), chosen = decomposenum.Value();
    const auto place = std::ranges::find(FactorList, reply.factorID) - FactorList.begin();
    if (place < Brilliance.Count()) ShowBroken(Brilliance[place]);
    UpdateGrid();
    if (reply.factorID != selected) return;  // the filter has meanwhile selected another one
    if (left > 0) {
        decomposenum.SetRange(0, left);
        SetDecomposeNum(chosen > left ? 1 : chosen);
    } else if (place < std::ssize(FactorList)) {
        Select(FactorList[place]);  // the next one has moved to this place
    } else {
        Select(FactorList.empty() ? 0 : FactorList.back());
        factorexplanview->SetActive(false);
    }
}

void BackpackView::ShowBroken(Factor& item) {
    item.broken->SetSprite(item.Root()->GetComponent<Widget>()->sprite);
    item.broken->SetActive(true);
    item.broken->dissolve = 0;
    Animate::Dissolve(*item.broken, 0.5f);
}

}  // namespace vobrk
