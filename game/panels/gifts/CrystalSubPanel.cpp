#include "game/panels/gifts/CrystalSubPanel.h"

#include <algorithm>
#include "engine/base/Kinds.h"

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/GiftPacks.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<CrystalSubPanel> registered;

std::vector<S2C_GiftPackData> OffersOfAccount() {
    constexpr int first = 1000003, last = 1000008;
    std::vector<S2C_GiftPackData> offers = UserDataManager::Instance()->giftPackArray;
    std::erase_if(
        offers, [](const S2C_GiftPackData& pack) { return pack.gifpackID < first || pack.gifpackID > last; });
    std::ranges::sort(offers, {}, &S2C_GiftPackData::gifpackID);
    return offers;
}

}  // namespace

void CrystalSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    ShowOffers();
}

void CrystalSubPanel::ShowOffers() {
    static constexpr const char* titles[] = {"普通魔晶补给", "进阶魔晶补给", "高级魔晶补给",
                                      "大师魔晶补给", "超级魔晶补给", "传奇魔晶补给"};
    item.Fill(OffersOfAccount(), [this](Item& offer, const S2C_GiftPackData& pack, int slot) {
        const auto& row = *GiftpackConfig::Instance->Get(pack.gifpackID);
        const bool hasExtra = row.Num.size() > 1;
        offer.titleText->text = Utils::GetTranslationSafely(titles[slot]);
        offer.iconImage->SetSprite(Text("ChestTreasure/IconChestMagicCrystal_{0}", slot + 1));
        offer.numText->text = Text("x{0}", row.Num.at(0));
        offer.extraText->SetActive(hasExtra);
        if (hasExtra) offer.extraText->text = Utils::FormatTerm("ExtraGainCrystal", row.Num[1]);
        offer.buyBtn->Show(pack.gifpackID, IsLeft(pack));
        offer.buyBtn->onPaid = [this](const S2C_PaymentSuccessful& paid) {
            LogManager::LogByMaterialType(paid.typeArray, paid.numArray, {8, 8, -1, -1});
            ShowOffers();
        };
    });
}

}  // namespace vobrk
