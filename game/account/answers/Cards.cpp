#include <algorithm>

#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/HotPatchMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

void TellDeck() { Raise(EventName::UserDataEvent::OnNewPackageAllPanelUpdate); }

void LevelUpPackage(UserDataManager& user, const CardPackageData& raised) {
    auto package = std::ranges::find(user.packageDataList, raised.cardPackage, &CardPackageData::cardPackage);
    if (package != user.packageDataList.end()) {
        package->level = raised.level;
    } else {
        user.packageDataList.push_back(raised);
        user.SortPackageList();
    }
}

// An answer that comes again costs nothing more.
void PayCard(const UserDataManager& user, const std::string& id, int level) {
    if (level <= user.newCardPackageData.GetCardLevel(id)) return;
    const auto* row = FindRow<NewCardPackageConfig>(id);
    if (row && level < std::ssize(row->LevelUpNeedMaterialNum))
        Utils::CostMoneyNum(row->MaterialConfig, row->LevelUpNeedMaterialNum[static_cast<size_t>(level)]);
}

// Panels are told once, after all cards.
void LevelCards(UserDataManager& user, const Room_ForKelvo& reply) {
    if (reply.type != ApiMessage::Success) return;
    Toast("一键升星成功");
    for (size_t i = 0; i < std::min(reply.strArray.size(), reply.intArray.size()); i++) {
        const std::string id = reply.strArray[i];
        const int level = reply.intArray[i];
        PayCard(user, id, level);
        level > 0 ? user.newCardPackageData.SetCardLevel2(id, level) : user.newCardPackageData.AddCard2(id);
    }
    TellDeck();
    Mark("LobbyUI_CardBox");
}

void ReportExchange(const S2C_ExchangeCardOrSigil& reply) {
    const auto& money = *BaseSettingConfig::Instance->Get("CardOrSigilExchangeMoney");
    const char* stele = reply.costType == money.Value3.at(0)   ? "1"
                        : reply.costType == money.Value3.at(1) ? "3"
                                                               : "-1";
    if (!reply.itemData.configArray.empty())
        LogManager::LogEventToServer(50012, {"0", stele, Join(reply.itemData.configArray, ";")});
}

void HearCards() {
    OnSuccess<S2C_LevelUpCardPackage>([](auto& user, auto& reply) {
        LevelUpPackage(user, reply.packageData);
        user.SetMoney(reply.moneyData);
    });
    OnSuccess<S2C_ChangeNewCardPage>([](auto& user, auto& reply) {
        user.newCardPackageData.GetPageData(reply.index).newCardPackageConfig = reply.newCardPackageConfig;
        TellDeck();
        user.isEditorCardPackage = true;
        Mark("LobbyUI_PlayerLevel");
    });
    OnSuccess<S2C_WearCardPage>([](auto& user, auto& reply) {
        user.newCardPackageData.ChangeWearingPage(reply.index);
        TellDeck();
    });
    OnAny<S2C_ChangeCardPageName>([](auto& user, auto& reply) {
        if (reply.rtCode == ApiMessage::WrongName)
            UINotificationUtil::ShowToast(Utils::GetApiMessageTranslation(ApiMessage::WrongName));
        if (reply.rtCode != ApiMessage::Success) return;
        user.newCardPackageData.GetPageData(reply.index).name = reply.name;
        TellDeck();
    });
    OnSuccess<S2C_LevelCard>([](auto& user, auto& reply) {
        const std::string id = reply.newCardPackageConfig;
        PayCard(user, id, reply.level);
        reply.level > 0 ? user.newCardPackageData.SetCardLevel(id, reply.level)
                        : user.newCardPackageData.AddCard(id);
        Mark("LobbyUI_CardBox");
    });
    OnSuccess<S2C_ExchangeCardOrSigil>([](auto&, auto& reply) {
        Utils::CostMoneyNum(reply.costType, reply.costNum);
        UIUtils::NewOpenBox(reply.itemData);
        ReportExchange(reply);
        Mark("LobbyUI_CardBox");
    });
    OnAny<Room_ForKelvo>([](auto& user, auto& reply) { LevelCards(user, reply); });
}

const Hearer registered(&HearCards);

}  // namespace

}  // namespace vobrk::Answers
