#include "game/panels/shop/ActiveExchangeSubPanel.h"

#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/ui/dialogs/Confirm.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<ActiveExchangeSubPanel> registered;

const BaseSettingConfigRow& OffersOf(int set) {
    return *BaseSettingConfig::Instance->Get(set == 0 ? "ExchangePanelA" : "ExchangePanelB");
}

std::string NameOf(int material) {
    const auto goods = UIUtils::FindGoods(material, "");
    return goods ? goods->name : "";
}

}  // namespace

void ActiveExchangeSubPanel::Awake() {
    BaseSubPanel::Awake();
    setTabs.SetButtons({replaceBtn1.Get(), replaceBtn2.Get()});
    setTabs.onSelect = [this](int) { ShowOffers(); };
    setTabs.ShowSelected(0);
    OnReply<S2C_OpenBox>([this](const S2C_OpenBox& goods) {
        ShowOffers();
        if (goods.rtCode == ApiMessage::Success && exchangedType != -1) Report(goods);
        exchangedType = -1;
    });
    OnReply<S2C_RefreshPlayerData>([this](const S2C_RefreshPlayerData&) { ShowOffers(); });
}

void ActiveExchangeSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    ShowOffers();
    const auto end = BaseSettingConfig::Instance->Get("ExchangeEndTime")->Value1;
    timeText->SetActive(UserDataManager::Instance()->activityTime.ExchangeRemainingTime() >= 0);
    timeText->SetEnd(end);
}

void ActiveExchangeSubPanel::ShowOffers() {
    const BaseSettingConfigRow& offers = OffersOf(setTabs.Selected());
    itemClass.Fill(offers.Value3, [&](ItemClass& item, int type, int index) {
        const auto place = static_cast<size_t>(index);
        const int num = offers.Value4.at(place);
        const int box = offers.Value5.empty() ? offers.Value1 : offers.Value5.at(place);
        const std::vector<Reward> rewards = RewardsOfBox(box);
        item.goods1->Show({type, "", num});
        item.goods2->Show(rewards.empty() ? Reward() : rewards[0]);
        item.exchangeBtn->SetClick([this, type, num, box, gained = rewards.empty() ? Reward() : rewards[0]] {
            AskToExchange(type, num, box, gained);
        });
    });
}

void ActiveExchangeSubPanel::Goods::Show(const Reward& reward) {
    goodsItem->InitGoodsItem({reward.type, reward.config, reward.num});
    UIUtils::SetItemName(reward.config, reward.type, *nameText);
    ownedText->text = Utils::FormatTerm("拥有{0}个", Utils::GetMoneyNum(reward.type));
}

void ActiveExchangeSubPanel::AskToExchange(int type, int num, int box, const Reward& gained) {
    if (exchange || !UIUtils::ShowToastIfEnoughToBuy(type, num)) return;
    const auto goods = UIUtils::FindGoods(gained.type, gained.config);
    const std::string what = Utils::FormatTerm("{0}{1}个", goods ? goods->name : "", gained.num);
    Confirm(Utils::FormatTerm("将消耗{0}个{1}进行置换", num, NameOf(type), what),
            [page = Ref(this), type, num, box] {
                if (!page || page->exchange || !Utils::IsMoneyEnough(type, num)) return;
                page->exchangedType = type;
                C2S_Replacement request;
                request.type = type;
                request.num = num;
                request.boxID = box;
                page->exchange.Ask<S2C_OpenBox>(request);
            });
}

void ActiveExchangeSubPanel::Report(const S2C_OpenBox& goods) const {
    if (setTabs.Selected() == 0)
        return LogManager::LogEventToServer(50006, {"0", "1", std::to_string(exchangedType), "1"});
    LogManager::LogMaterials({"0", "7", "0", "0"}, goods.typeArray, goods.numArray);
}

}  // namespace vobrk
