#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/panels/kit/GiftPack.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/ui/SubPanel.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// The packs of the week.
class WeeklyShopView : public BaseSubPanel {
public:
    Rows<GiftPack> pack{*this, "pack"};

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        OnReply<S2C_OpenWeeklyActivityView>([this](const S2C_OpenWeeklyActivityView&) { ShowPacks(); });
        OnReply<S2C_OpenBox>([](const S2C_OpenBox&) { Send(C2S_OpenWeeklyActivityView()); });
        OnReply<S2C_PaymentSuccessful>(
            [](const S2C_PaymentSuccessful&) { Send(C2S_OpenWeeklyActivityView()); });
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        ShowPacks();
    }

private:
    void ShowPacks() {
        auto packs = UserDataManager::Instance()->weeklyActivityData.weeklyGiftpackData;
        SortForShop(packs);
        pack.Fill(packs, [](GiftPack& card, const S2C_GiftPackData& data, int) {
            card.Show(data);
            card.checkBtn->SetClick(
                [data] { UIPanelManager::ShowPanel("NewWeeklyGiftPackInfoNotification", data, 0); });
        });
    }
};

static const Kinds<Component>::Of<WeeklyShopView> registered;

}  // namespace vobrk
