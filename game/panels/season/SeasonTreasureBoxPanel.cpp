#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Materials.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/season/SeasonShopPanel.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

// The season's chest. It can be opened a few times a week, for a key each time.
class SeasonTreasureBoxPanel : public BaseSubPanel {
    EL(Button, openBtn);
    EL(Label, openNumText);
    EL(Image, materialIcon);
    RewardRow reward{*this, "reward"};

    void Awake() override {
        BaseSubPanel::Awake();
        openBtn->SetClick([this] { Open(); });
        OnReply<S2C_SeasonShopList>([this](const S2C_SeasonShopList&) { UpdateView(); });
        OnReply<S2C_SeasonShopBuy>([](const S2C_SeasonShopBuy&) { Send(C2S_SeasonShopList()); });
        OnReply<S2C_Login>([this](const S2C_Login&) { UpdateView(); });
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        UpdateView();
        Send(C2S_SeasonShopList());
    }

    static const ShopData* Box() {
        const auto& goods = SeasonSystemUtils::Season().shopList.shopDataArray;
        const auto box = std::ranges::find(goods, SeasonShopPanel::TreasureBox, &ShopData::id);
        return box == goods.end() ? nullptr : &*box;
    }
    static const SeasonBattlePassShopConfigRow& Row() {
        return *SeasonBattlePassShopConfig::Instance->Get(SeasonShopPanel::TreasureBox);
    }

    void UpdateView() {
        const ShopData* box = Box();
        reward.Show(SeasonSystemUtils::TreasureRewards());
        openNumText->text = Utils::FormatTerm("本周可开启", box ? box->canBuyCount : 0, Row().PurchaseLimit);
        if (const auto* material = MaterialConfig::Instance->TryGet(Row().CostType))
            materialIcon->SetSprite(material->UIShopSprite);
    }

    void Open() {
        const ShopData* box = Box();
        if (!box) return;
        if (box->canBuyCount < 1) return Toast("本周可开启数量已达上限");
        if (Utils::GetMoneyNum(Row().CostType) < 1) {
            const auto& material = *MaterialConfig::Instance->Get(Row().CostType);
            return UIPanelManager::ShowToast(material.Translate(material.Name_TxLocalize) +
                                             Utils::GetTranslationSafely("数量不足"));
        }
        C2S_SeasonShopBuy request;
        request.id = SeasonShopPanel::TreasureBox;
        request.curServerTime = SeasonSystemUtils::Season().shopList.curServerTime;
        open.Ask<S2C_SeasonShopBuy>(request);
    }

    Awaited open;
};

const Kinds<Component>::Of<SeasonTreasureBoxPanel> registered;

}  // namespace

}  // namespace vobrk
