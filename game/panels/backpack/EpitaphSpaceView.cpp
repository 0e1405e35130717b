#include "game/panels/backpack/EpitaphSpaceView.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "game/account/Send.h"
#include "game/account/TimeTexts.h"
#include "game/account/UserDataManager.h"
#include "game/config/ChosenBoxes.h"
#include "game/config/tables/Materials.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<EpitaphSpaceView> registered;

constexpr int day = 86400;

int64_t Now() { return UserDataManager::Instance()->activityTime.CurrentUnixTime(); }

const MaterialConfigRow* FindBox(int material) {
    const MaterialConfigRow* row = MaterialConfig::Instance->TryGet(material);
    return row && OpensByChoice(*row) ? row : nullptr;
}

}  // namespace

bool EpitaphSpaceView::ItemBoxData::IsOver() const { return IsLimitedTime() && endTime <= Now(); }

void EpitaphSpaceView::Awake() {
    BaseSubPanel::Awake();
    allBtn->AddClick([this] { selectNumTxt.SetValue(itemBoxDataList.at(curSelectedItemIndex).num); });
    openBtn->AddClick([this] { OnOpenBtnClick(); });
    AddListener(EventName::UserDataEvent::OnEpitaphSpaceDataUpdate, On(this, &EpitaphSpaceView::BuildList));
    OnReply<S2C_OpenBox>([this](const S2C_OpenBox&) { BuildList(); });
    Every(30, [this] {
        if (!IsShow()) return;
        const int chosen = selectNumTxt.Value();
        BuildList();
        selectNumTxt.SetValue(chosen);
    });
}

void EpitaphSpaceView::OnShow() {
    BaseSubPanel::OnShow();
    Send(C2S_RequestLimitedInfoData());
    BuildList();
}

void EpitaphSpaceView::Show(ShowType type, bool isCollapse) {
    showType = type;
    collapseItem = isCollapse;
    curSelectedItemIndex = 0;
    BuildList();
}

// --- The list

std::vector<EpitaphSpaceView::ItemBoxData> EpitaphSpaceView::LimitedBoxes() const {
    std::map<std::pair<int, int64_t>, ItemBoxData> groups;  // by kind, and by the days left
    for (const S2C_LimitedInfoData& one : UserDataManager::Instance()->limitedInfo) {
        const int64_t left = one.limitedTime - Now();
        if (!FindBox(one.type) || left <= 0) continue;
        ItemBoxData& group = groups[{one.type, collapseItem ? 0 : left / day}];
        group.id = one.type;
        group.num++;
        group.endTime = group.num == 1 ? one.limitedTime : std::min(group.endTime, one.limitedTime);
    }
    std::vector<ItemBoxData> boxes;
    for (auto& [key, group] : groups) boxes.push_back(group);
    std::ranges::stable_sort(boxes, std::less(), [](const ItemBoxData& box) {
        return std::tuple(box.endTime, FindBox(box.id)->Sort);
    });
    return boxes;
}

std::vector<EpitaphSpaceView::ItemBoxData> EpitaphSpaceView::ForeverBoxes() {
    std::vector<ItemBoxData> boxes;
    for (auto& [id, num] : UserDataManager::Instance()->materialDic) {
        const MaterialConfigRow* row = FindBox(id);
        if (row && row->Sort == 0 && num > 0) boxes.push_back({id, num});
    }
    return boxes;
}

void EpitaphSpaceView::BuildList() {
    constexpr size_t leastSlots = 12, slotsInRow = 4;
    itemBoxDataList = showType == Limited ? LimitedBoxes() : ForeverBoxes();
    const size_t boxes = itemBoxDataList.size();
    int count = 0;
    for (const ItemBoxData& box : itemBoxDataList) count += box.num;
    if (curSelectedItemIndex >= std::ssize(itemBoxDataList)) curSelectedItemIndex = 0;
    itemBoxDataList.resize(std::max(leastSlots, (boxes + slotsInRow - 1) / slotsInRow * slotsInRow));

    itemNumTxt->text = Utils::FormatTerm("道具数量：{0}", count);
    noneNumTxtObj->SetActive(count == 0);
    haveItemPanel->SetActive(count > 0);
    ItemBoxes.Fill(itemBoxDataList,
                   [this](ItemBox& item, const ItemBoxData& data, int index) { ShowBox(item, data, index); });
    ShowEpitaphInfo();
}

// --- How it looks

void EpitaphSpaceView::ShowBox(ItemBox& item, const ItemBoxData& data, int index) {
    const MaterialConfigRow* row = FindBox(data.id);
    item.Root()->GetComponent<Widget>()->SetSprite(Text("Panels/slot_{0}", row ? row->Rarity : 0));
    item.SetClick([this, index] { OnBoxBtnClick(index); });
    item.icon->SetActive(row);
    if (row) item.icon->SetSprite(row->UISpritePathSmall);
    item.num->text = row ? Text("x{0}", data.num) : "";
    item.time->SetActive(data.IsLimitedTime());
    item.time->alpha = 1;
    if (item.flicker) item.flicker->Kill();
    item.flicker = nullptr;
    if (!data.IsLimitedTime()) return;
    const bool isLong = UIUtils::CalculateRemainingTimeIsMorethanSomeDays(data.endTime, 7);
    item.time->color = isLong ? Color() : Utils::RGBAInt2Color(255, 138, 120);
    if (!UIUtils::CalculateRemainingTimeIsMorethanSomeDays(data.endTime, 1))
        item.flicker = Animate::Blink(*item.time.Object(), 0, 0.5f);
}

void EpitaphSpaceView::ShowEpitaphInfo() {
    const ItemBoxData& data = itemBoxDataList.at(curSelectedItemIndex);
    for (int i = 0; i < ItemBoxes.Count(); i++)
        ItemBoxes[i].light->SetActive(data.id != 0 && i == curSelectedItemIndex);
    if (data.id == 0) return;
    const MaterialConfigRow& row = *FindBox(data.id);
    itemImg->SetSprite(row.UISpritePathSmall);
    nameTxt->text = row.Translate(row.Name_TxLocalize);
    descTxt->text = row.Translate(row.Introduction_TxLocalize);
    selectNumTxt.SetRange(1, data.num);
    selectNumTxt.SetValue(1);
    limitTimeTxt->SetActive(data.IsLimitedTime());
    if (!data.IsLimitedTime()) return;
    const auto left = UIUtils::CalculateRemainingTime2DHMS(data.endTime);
    limitTimeTxt->text =
        left ? Utils::FormatTerm("剩余时间：{0}天{1}时{2}分", (*left)[0], (*left)[1], (*left)[2])
             : Utils::GetTranslationSafely("已过期");
}

// --- Choosing and opening

void EpitaphSpaceView::OnBoxBtnClick(int index) {
    const ItemBoxData& data = itemBoxDataList.at(index);
    if (data.id == 0 || index == curSelectedItemIndex) return;
    if (data.IsOver()) return Toast("点击的物品已过期，请等待刷新");
    curSelectedItemIndex = index;
    ShowEpitaphInfo();
}

void EpitaphSpaceView::OnOpenBtnClick() {
    const ItemBoxData& data = itemBoxDataList.at(curSelectedItemIndex);
    if (data.IsOver()) return Toast("当前选中的物品已过期，请等待刷新");
    UIPanelManager::ShowPanel("OpenChooseRewardNotification", data.id, selectNumTxt.Value());
}

}  // namespace vobrk
