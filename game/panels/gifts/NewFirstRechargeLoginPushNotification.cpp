#include "game/panels/gifts/NewFirstRechargeLoginPushNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/SpecialPacks.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/TodaysPosters.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

const PanelClass<NewFirstRechargeLoginPushNotification> registered;

using namespace FirstPurchases;

const S2C_FirstRechargeInfoData& Info() { return User().firstRechargeInfo; }

RewardState StateOf(int tier, int day) {
    if (tier >= Info().curHasBuy || day >= Info().day) return RewardState::Short;
    const auto place = static_cast<size_t>(tier * days + day);
    const bool isTaken = place < Info().getType.size() && Info().getType[place] > 0;
    return isTaken ? RewardState::Taken : RewardState::Ready;
}

// The first day whose reward hasn't been taken.
int NextDay(int tier) {
    int day = 0;
    while (day < days && StateOf(tier, day) == RewardState::Taken) day++;
    return day;
}

}  // namespace

void NewFirstRechargeLoginPushNotification::Awake() {
    BaseUIPanel::Awake();
    tiers.SetButtons({&toggle[0], &toggle[1], &toggle[2]});
    tiers.onSelect = [this](int newTier) {
        tier = newTier;
        isChosen = true;
        ShowTier();
    };
    getBtn->SetClick([this] { Claim(); });
    rewardBtn->SetClick([this] { rewardView->Show(); });
    checkIcon->SetActive(TodaysPosters::AreOff(User().LastLoginShowFirstRechange));
    checkIconBar->SetClick([this] {
        checkIcon->SetActive(!checkIcon->Owner()->IsActive());
        TodaysPosters::SwitchOff(User().LastLoginShowFirstRechange, checkIcon->Owner()->IsActive());
    });
    buyBtn->shippingType = 1;
    buyBtn->onPaid = [](auto&) { Send(C2S_FirstRechargeInfoData()); };
    OnReply<S2C_FirstRechargeInfoData>([this](const S2C_FirstRechargeInfoData&) { ShowTier(); });
    OnReply<S2C_FirstRechargeGetReward>([this](const S2C_FirstRechargeGetReward& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        const S2C_OpenBox& box = reply.itemData;
        LogManager::LogEventToServer(30024,
                                     {"0", std::to_string(BoxesOf(tier).at(1)), Join(box.typeArray, ";"),
                                      Join(box.configArray, ";"), Join(box.numArray, ";")});
        ShowTier();
    });
}

void NewFirstRechargeLoginPushNotification::OnShow() {
    BaseUIPanel::OnShow();
    isChosen = false;
    ShowTier();
    Send(C2S_FirstRechargeInfoData());
}

void NewFirstRechargeLoginPushNotification::ShowTier() {
    if (!isChosen) tier = std::clamp(Info().curHasBuy, 1, 3) - 1;
    tiers.ShowSelected(tier);
    const auto& faces = BaseSettingConfig::Instance->Get("FirstRechargeLoginPushBg")->Value2;
    characterImg->SetSprite(faces.at(static_cast<size_t>(tier)));
    const std::vector<int> boxes = BoxesOf(tier);
    for (int i = 0; i < days; i++) {
        day[i].dayText->text = Utils::FormatTerm("第{0}天", i + 1);
        const bool isNext = i == NextDay(tier);
        const RewardState state = StateOf(tier, i);
        day[i].reward.Show(RewardsOfBox(boxes.at(static_cast<size_t>(i))),
                           state == RewardState::Ready && !isNext ? RewardState::Short : state);
    }
    rewardBtn->SetActive(Info().day > 1);
    ShowButtons();
}

void NewFirstRechargeLoginPushNotification::ShowButtons() {
    const bool isBought = tier < Info().curHasBuy, isNext = tier == Info().curHasBuy;
    const int next = NextDay(tier);
    const bool isReady = isBought && next < days && StateOf(tier, next) == RewardState::Ready;
    buyBtn->SetActive(isNext);
    buyBtn->Show(packs[tier]);
    getBtn->SetActive(isReady);
    tipTxt->SetActive(!isNext && !isReady && (!isBought || next < days));
    tipTxt->text = isBought ? Utils::FormatTerm("今日奖励已领取，请第{0}天再过来吧！", next + 1)
                            : Utils::GetTranslationSafely("礼包尚未解锁快去购买上一档礼包吧");
}

void NewFirstRechargeLoginPushNotification::Claim() {
    C2S_FirstRechargeGetReward request;
    request.boxId = BoxesOf(tier).at(1);  // any day's box names the tier
    claim.Ask<S2C_FirstRechargeGetReward>(request);
}

}  // namespace vobrk
