#include "game/panels/gifts/MonthCardNotification.h"

#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/SpecialPacks.h"
#include "game/config/tables/Texts.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<MonthCardNotification> registered;

enum BoxState { None, Ready, Taken };

const S2C_MonthCardView& MonthCard() { return UserDataManager::Instance()->monthCardInfo; }

void ReportBox(const S2C_OpenBox& box) {
    const std::tm now = Utils::GetCurrentTime(Clock::UnixMilliseconds() / 1000);
    const std::string today = Text("{0:04}{1:02}{2:02}", now.tm_year + 1900, now.tm_mon + 1, now.tm_mday);
    LogManager::LogEventToServer(30015, {"0", "0", Join(box.typeArray, ";"), Join(box.configArray, ";"),
                                         Join(box.numArray, ";"), today, std::to_string(MonthCard().day)});
    LogManager::LogByMaterialType(box.typeArray, box.numArray, {14, 14, -1, -1});
}

void ReportCard(int pack, const S2C_PaymentSuccessful& paid) {
    LogManager::LogEventToServer(30016, {"0", "1", std::to_string(pack), Join(paid.typeArray, ";"),
                                         Join(paid.configArray, ";"), Join(paid.numArray, ";")});
    LogManager::LogByMaterialType(paid.typeArray, paid.numArray, {15, 15, -1, -1});
}

}  // namespace

void MonthCardNotification::Awake() {
    BaseSubPanel::Awake();
    getBtn->SetClick([this] { claim.Ask<S2C_MonthCardView>(C2S_MonthCardGain()); });
    OnReply<S2C_MonthCardView>([this](const S2C_MonthCardView&) { ShowState(); });
    OnReply<S2C_OpenBox>([](const S2C_OpenBox& box) {
        if (box.rtCode == ApiMessage::Success && box.boxID == MonthCards::dailyBox) ReportBox(box);
    });
}

void MonthCardNotification::OnShow() {
    BaseSubPanel::OnShow();
    dayGainItem.Show(RewardsOfBox(MonthCards::dailyBox));
    ShowState();
    Send(C2S_MonthCardView());
}

void MonthCardNotification::ShowState() {
    const bool hasCard = MonthCard().day > 0, isTaken = MonthCard().boxState == Taken;
    TimeText->SetActive(hasCard);
    TimeText->text = Utils::FormatTerm("MonthCardRemainDay", MonthCard().day);
    boxImg->SetSprite(isTaken ? "MonthCardNotification/MonthCardChest_2"
                              : "MonthCardNotification/MonthCardChest_1");
    getBtn->SetActive(hasCard && !isTaken);
    getTxt->SetActive(!getBtn->Owner()->IsActive());
    getTxt->text = Utils::GetTranslationSafely(isTaken ? "今天已领取" : "有周卡或月卡时每天一份");
    ShowCard(*weekCard, false);
    ShowCard(*monthCard, true);
}

// The first card of each kind costs less.
void MonthCardNotification::ShowCard(Card& card, bool isForMonth) {
    const size_t place = isForMonth;
    const MonthCards::Card& packs = MonthCards::cards[place];
    const bool isFirst = place >= MonthCard().buyNum.size() || MonthCard().buyNum[place] < 1;
    const auto* lines = BaseTxLocalizeConfig::Instance->TryGet(isForMonth ? "MonthCard" : "WeekCard");
    card.line.Fill(
        lines ? lines->value1_TxLocalize : std::vector<std::string>(),
        [&](Line& line, const std::string& term, int) { line.showTxt->text = lines->Translate(term); });
    card.rebateImg->SetSprite(
        Text("MonthCardNotification/redMCPlusNumBar_mc{0}_{1}", packs.days, isFirst ? 2 : 1));
    const int pack = isFirst ? packs.first : packs.later;
    card.buyBtn->Show(pack);
    card.buyBtn->onPaid = [pack](const S2C_PaymentSuccessful& paid) {
        ReportCard(pack, paid);
        Send(C2S_MonthCardView());
    };
}

}  // namespace vobrk
