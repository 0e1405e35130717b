#include "game/panels/kit/GiftPack.h"

#include <algorithm>
#include <charconv>

#include "game/account/money/Prices.h"
#include "game/config/tables/GiftPacks.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

void ShowPackIcon(Widget& icon, Widget& frame, const std::string& path) {
    const size_t split = std::min(path.find(';'), path.size());
    const std::string more = split < path.size() ? path.substr(split + 1) : "";
    float scale = 1;
    const bool isFramed =
        !more.empty() && std::from_chars(more.data(), more.data() + more.size(), scale).ec != std::errc();
    icon.SetSprite(path.empty() ? "NewGiftPackNotification/giftNewUI_midBar_1" : path.substr(0, split));
    icon.Owner()->localScale = isFramed ? Vector2{0.5f, 0.5f} : Vector2{scale, scale};
    frame.SetActive(isFramed);
    if (isFramed) frame.SetSprite(more);
}

bool IsLeft(const S2C_GiftPackData& pack) {
    return UIUtils::SetGiftBtnGrey(pack.totalbuyNum, pack.lavebuyNum);
}

void SortForShop(std::vector<S2C_GiftPackData>& packs) {
    std::ranges::stable_sort(packs, {},
                             [](auto& pack) { return std::pair(!IsLeft(pack), pack.GiftPackIndex); });
}

void GiftPack::Show(const S2C_GiftPackData& pack, double toldAt) {
    const auto* row = GiftpackConfig::Instance->TryGet(pack.gifpackID);
    SetActive(row);
    if (!row) return Log::Error("{0} {1} 找不到", GiftpackConfig::Name, pack.gifpackID);
    if (!row->GiftPackBGPath.empty()) giftPackBG->SetSprite(row->GiftPackBGPath);
    ShowPackIcon(*giftPackIcon, *cardRarityImage, row->GiftPackIconPath);
    giftNameText->text = row->Name_TxLocalize.empty() ? "" : row->Translate(row->Name_TxLocalize);
    discountObj->SetActive(!row->Discount_TxLocalize.empty());
    discountText->text = row->Discount_TxLocalize + "%";
    limitText->text =
        pack.totalbuyNum > 0 ? Utils::FormatTerm("限购({0}/{1})", pack.lavebuyNum, pack.totalbuyNum) : "";
    timeObj->SetActive(pack.LaveTime >= 0);
    if (pack.LaveTime >= 0)
        timeText->SetLeft(static_cast<double>(pack.LaveTime) / 1000 - (Clock::Seconds() - toldAt));
    goodsItem.ShowForSale(RewardsOf(row->Type, row->Config, row->Num));
    buyBtn->Show(pack.gifpackID, IsLeft(pack));
    checkBtn->SetClick([pack] { UIPanelManager::ShowPanel("NewGiftPackInfoNotification", pack); });
}

}  // namespace vobrk
