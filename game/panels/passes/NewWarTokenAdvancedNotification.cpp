#include "game/panels/passes/NewWarTokenAdvancedNotification.h"

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/WarTokens.h"
#include "game/core/TextUtils.h"
#include "game/panels/passes/WarToken.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

const PanelClass<NewWarTokenAdvancedNotification> registered;

}

void NewWarTokenAdvancedNotification::Awake() {
    BaseUIPanel::Awake();
    for (auto* button : {&specialBuyBtn, &masterBuyBtn}) {
        (*button)->onPaid = [](const S2C_PaymentSuccessful& reply) {
            LogManager::LogEventToServer(30014, {"0", "1", Join(reply.typeArray, ";"),
                                                 Join(reply.configArray, ";"), Join(reply.numArray, ";")});
            Send(C2S_WartokenView());
        };
    }
    OnReply<S2C_WartokenView>([this](const S2C_WartokenView& reply) {
        if (reply.rtCode == ApiMessage::Success) ShowOffers();
    });
}

void NewWarTokenAdvancedNotification::OnShow() {
    BaseUIPanel::OnShow();
    ShowOffers();
}

void NewWarTokenAdvancedNotification::ShowOffers() {
    const S2C_WartokenView& pass = UserDataManager::Instance()->warTokenData;
    std::vector<Reward> special, master;
    for (auto& row : WarTokenAdvancedConfig::Instance->rowList()) {
        if (row.SeasonIndex != pass.seasonIndex) continue;
        if (row.CommonNum > 0) special.push_back({row.CommonType, row.CommonConfig, row.CommonNum});
        if (row.SpecialNum > 0) master.push_back({row.SpecialType, row.SpecialConfig, row.SpecialNum});
    }
    commonItem.ShowForSale(special);
    specialItem.ShowForSale(master);

    auto count = [&](int pack) {
        const auto place = static_cast<size_t>(pack - WarToken::Advanced);
        return place < pass.buyNum.size() ? pass.buyNum[place] : 0;
    };
    const bool isBought = pass.special == 1;
    const bool isMaster = count(WarToken::MasterUpgrade) + count(WarToken::Master) > 0;
    const bool isFull = pass.wartokenLevel >= std::ssize(UserDataManager::Instance()->GetSeasonRow());
    specialBuyBtn->Root()->SetActive(!isBought);
    specialTxt->SetActive(isBought);
    specialTxt->text = Utils::GetTranslationSafely("WarTokenLevelUp");
    masterBuyBtn->Root()->SetActive(!isMaster && !isFull);
    masterTxt->SetActive(isMaster || isFull);
    masterTxt->text = Utils::GetTranslationSafely(isMaster ? "WarTokenLevelUp" : "LevelMax");
    specialBuyBtn->Show(WarToken::Advanced);
    masterBuyBtn->Show(isBought ? WarToken::MasterUpgrade : WarToken::Master);
}

}  // namespace vobrk
