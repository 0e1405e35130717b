#include "game/panels/gifts/NewGiftPackInfoNotification.h"

#include "game/account/UserDataManager.h"
#include "game/account/money/Rewards.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/ui/PanelClass.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

S2C_GiftPackData SamplePack() {
    S2C_GiftPackData pack;
    pack.gifpackID = 1000032;
    pack.totalbuyNum = pack.lavebuyNum = 1;
    pack.LaveTime = 90'061'000;
    return pack;
}
const auto registered = PanelClass<NewGiftPackInfoNotification>().Sample(SamplePack());

}  // namespace

// Free packs bring no payment, but a S2C_RefreshGiftPack.
void NewGiftPackInfoNotification::Awake() {
    BaseUIPanel::Awake();
    pack->buyBtn->onPaid = [this](auto&) { Hide(); };
    OnReply<S2C_RefreshGiftPack>([this](const S2C_RefreshGiftPack&) { Hide(); });
}

void NewGiftPackInfoNotification::ShowWithParams(const S2C_GiftPackData& data) {
    const bool isOfAccount = AccountPacks::Find(data.gifpackID);
    pack->Show(data, isOfAccount ? UserDataManager::Instance()->giftPacksToldAt : Clock::Seconds());
    pack->checkBtn->SetActive(false);
    const bool isLocked = AccountPacks::IsLocked(data.gifpackID);
    pack->buyBtn.Object()->SetActive(!isLocked);
    lockText->SetActive(isLocked);
    if (const auto* row = GiftpackConfig::Instance->TryGet(data.gifpackID)) {
        background->SetSprite(row->DetailsBGPath.empty() ? "Panels/plate" : row->DetailsBGPath);
        giftItem.Fill(RewardsOf(row->Type, row->Config, row->Num),
                      [](GiftItem& item, const Reward& good, int) {
                          item.goods->SetGiftGoodsItem(good.type, good.num, good.config);
                          UIUtils::SetItemName(good.config, good.type, *item.nameTxt, false);
                          UIUtils::SetMaterialColorByRarity(good.config, good.type, *item.typeTxt);
                          if (Utils::HasLook(good.type, good.config))
                              item.typeTxt->text += Utils::GetTranslationSafely("已拥有括号");
                      });
    }
    Show();
}

}  // namespace vobrk
