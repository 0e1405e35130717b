#include "game/panels/passes/MagicBoxManualNotification.h"

#include <algorithm>

#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/config/PassPacks.h"
#include "game/config/TaskLists.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "game/core/TextUtils.h"
#include "game/panels/passes/Manual.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<MagicBoxManualNotification> registeredPage;
const PanelClass<NewMagicBoxManualNotification> registered;

auto Levels() { return MagicBoxManualConfig::Instance->rowList(); }

RewardState StateOfLevel(const BaseProtocol::Ints& taken, int place, bool isOpen) {
    if (place < std::ssize(taken) && taken[static_cast<size_t>(place)] == 1) return RewardState::Taken;
    return isOpen && place < Manual::Own().manualLevel ? RewardState::Ready : RewardState::Short;
}

std::vector<TrackLevel> Track() {
    constexpr int milestone = 10;
    std::vector<TrackLevel> levels;
    for (const MagicBoxManualConfigRow& row : Levels()) {
        const int place = static_cast<int>(levels.size());
        const bool isOpen = Manual::Own().manualBuyType >= (row.IsExtra ? Manual::Diamond : Manual::Gold);
        TrackLevel& level = levels.emplace_back();
        level.level = row.Level;
        if (!row.IsExtra) level.free = {{row.CommonType, row.CommonCard, row.CommonNum}};
        const bool isTypeChosen = Manual::Own().manualBuyType != Manual::None;  // fixed by the purchase
        level.paid = {Manual::SpecialOf(row, isTypeChosen ? Manual::Own().cardType : 0)};
        if (!isTypeChosen && !row.SpecialCard.empty()) level.openRarity = row.SpecialCardRarity;
        level.freeState = StateOfLevel(Manual::Own().manualItem, place, !row.IsExtra);
        level.paidState = StateOfLevel(Manual::Own().manualSpecialItem, place, isOpen);
        level.isBig = row.Level % milestone == 0 && !row.IsExtra;
        level.isLocked = !isOpen;
    }
    return levels;
}

void SayWhyClosed(const TrackLevel& level, bool isPaid) {
    const char* reason = "未达成进度";
    if ((isPaid ? level.paidState : level.freeState) == RewardState::Taken)
        reason = "WarTokenTips_01";
    else if (isPaid && level.isLocked)
        reason = level.free.empty() ? "需要钻石魔盒手册" : "需要黄金魔盒手册";
    Toast(reason);
}

}  // namespace

const S2C_MagicBoxManualView& Manual::Own() { return UserDataManager::Instance()->magicBoxManualData; }

Reward Manual::SpecialOf(const MagicBoxManualConfigRow& row, int cardType) {
    const auto place =
        static_cast<size_t>(std::ranges::find(row.CardTypeID, cardType) - row.CardTypeID.begin());
    return {row.SpecialType, place < row.SpecialCard.size() ? row.SpecialCard[place] : "", row.SpecialNum};
}

void MagicBoxManualNotification::Awake() {
    BaseSubPanel::Awake();
    tabs.onSelect = [this](int page) {
        rewardObj->SetActive(page == 0);
        track->levels->SetActive(page == 0);
        taskObj->SetActive(page == 1);
    };
    tabs.SetButtons({rewardBtn.Get(), taskBtn.Get()});
    tabs.Select(0);
    upgradeBtn->SetClick([] { UIPanelManager::ShowPanel("MagicBoxManualBuyNotification"); });
    guideCardBtn->SetClick([] { UIPanelManager::ShowPanel("CardPosterUI"); });
    track->onClaim = [this](int, bool) { ClaimAll(); };
    track->onClaimAll = [this] { ClaimAll(); };
    track->onRefused = &SayWhyClosed;
    OnReply<S2C_MagicBoxManualView>([this](const S2C_MagicBoxManualView& reply) {
        if (reply.rtCode == ApiMessage::Success) ShowManual();
    });
    OnReply<S2C_MagicBoxManualGain>([this](const S2C_MagicBoxManualGain& reply) {
        if (reply.rtCode != ApiMessage::Success) return Send(C2S_MagicBoxManualView());  // claimed elsewhere
        ShowManual();
    });
}

void MagicBoxManualNotification::OnShow() {
    BaseSubPanel::OnShow();
    ShowManual();
    Send(C2S_MagicBoxManualView());
}

void MagicBoxManualNotification::ShowManual() {
    const S2C_MagicBoxManualView& data = Manual::Own();
    const int expOfLevel = BaseSettingConfig::Instance->Get("MagicBoxExpPerLevel")->Value1;
    const bool isFull = data.manualLevel >= std::ssize(Levels());
    bookIcon->SetSprite(Text("NewBattlePass/NewBattlePass_bookIcon_{0}", data.manualBuyType));
    upgradeBtn->SetActive(data.manualBuyType < Manual::Diamond);
    upgradeBtn->text =
        Utils::GetTranslationSafely(data.manualBuyType == Manual::None ? "解锁黄金手册" : "解锁钻石手册");
    track->Show({.level = data.manualLevel,
                 .exp = isFull ? expOfLevel : data.manualExp,
                 .expOfLevel = expOfLevel,
                 .isBought = data.manualBuyType >= Manual::Gold},
                Track());
    if (isFull) track->expText->text = Utils::GetTranslationSafely("已满级");
    ShowTasks();
}

void MagicBoxManualNotification::ShowTasks() {
    std::vector<S2C_DailyTaskData> tasks = Manual::Own().manualTask;
    SortByState(tasks);
    taskItem.Fill(tasks, [this](TaskRow& item, const S2C_DailyTaskData& task, int) {
        const auto* row = DailyTaskConfig::Instance->TryGet(task.taskId);
        if (!row) return item.Root()->SetActive(false);
        item.Show(
            row->Translate(row->Name_TxLocalize), task.num, row->Num, StateOf(task),
            [row] { UIUtils::DailyTaskConfigGoto(*row); }, [this] { ClaimTasks(); });
        item.gainText->text = Text("+{0}", Manual::experienceOfTask);
    });
}

// Claims everything that is ready with one request.
void MagicBoxManualNotification::ClaimAll() {
    C2S_MagicBoxManualGain request;
    for (const TrackLevel& level : Track()) {
        for (bool isPaid : {false, true}) {
            if ((isPaid ? level.paidState : level.freeState) != RewardState::Ready) continue;
            request.itemIndex.push_back(level.level - 1);
            request.isSpecial.push_back(isPaid);
        }
    }
    if (!request.itemIndex.empty()) claim.Ask<S2C_MagicBoxManualGain>(request);
}

void MagicBoxManualNotification::ClaimTasks() {
    if (Manual::Own().manualLevel >= std::ssize(Levels())) return Toast("手册等级已满");
    C2S_GetTaskRewardByType request;
    request.type = TaskLists::ClaimManual;
    for (const S2C_DailyTaskData& task : Manual::Own().manualTask)
        if (StateOf(task) == RewardState::Ready) request.taskIdArray.push_back(task.taskId);
    if (!request.taskIdArray.empty()) taskClaim.Ask<S2C_GetTaskRewardByType>(request);
}

void NewMagicBoxManualNotification::OnShow() {
    BaseUIPanel::OnShow();
    page->Show();
}

}  // namespace vobrk
