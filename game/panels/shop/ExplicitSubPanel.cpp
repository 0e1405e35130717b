#include "game/panels/shop/ExplicitSubPanel.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/Town.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/GoodsType.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Skins.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<ExplicitSubPanel> registered;

bool Has(const BaseProtocol::Strings& owned, const std::string& id) {
    return std::ranges::count(owned, id) > 0;
}

}  // namespace

// The looks that this page sells, in the order of their table.
template <class Table>
std::vector<ExplicitSubPanel::Look> ExplicitSubPanel::LooksIn(GoodsType goodsType) {
    const int type = static_cast<int>(goodsType);
    std::vector<Look> looks;
    for (auto& row : Table::Instance->rowList()) {
        if (row.IsExplicitShow != 1) continue;
        looks.push_back({.type = type,
                         .config = row.ID,
                         .shown = {type, row.ID},
                         .moneyType = row.ExplicitMoneyType,
                         .price = row.ExplicitMoneyNum,
                         .discount = row.Translate(row.Discount_TxLocalize)});
    }
    return looks;
}

std::vector<ExplicitSubPanel::Look> ExplicitSubPanel::LooksOf(int kind, const std::string& hero) {
    std::vector<Look> looks;
    auto take = [&](std::vector<Look> found, auto isOwned) {
        looks = std::move(found);
        for (Look& look : looks) look.isOwned = isOwned(look.config);
    };
    switch (kind) {
        case Skin:
            take(LooksIn<SkinConfig>(GoodsType::Skin),
                 [](auto& id) { return Utils::HasLook(static_cast<int>(GoodsType::Skin), id); });
            std::erase_if(looks, [&](const Look& look) {
                const std::string wearer = look.config.substr(0, look.config.find_first_of("0123456789"));
                const MyRoleData* role = User().GetRole(wearer);
                return hero.empty() ? !role || role->roleLevel < 0 : wearer != hero;
            });
            break;
        case Ark:
            take(LooksIn<ShipEffectConfig>(GoodsType::ShipEffect), [](const std::string&) { return false; });
            for (Look& look : looks) {
                const auto& ship = *ShipEffectConfig::Instance->Get(look.config);
                look.shown.config = ship.ShipItemEffectID.at(0);
                look.name = ship.Translate(ship.ShipName_TxLocalize);
                look.isOwned = std::ranges::all_of(
                    ship.ShipItemEffectID, [](auto& part) { return Has(User().ShipEffectArray, part); });
            }
            break;
        case ShipSpirit:
            take(LooksIn<BirthAndEesurrectionEffectConfig>(GoodsType::BirthEffect),
                 [](auto& id) { return Has(User().OutEffectArray, id); });
            break;
        case ShipLamp:
            take(LooksIn<PlayerTrailEffectConfig>(GoodsType::TrailEffect),
                 [](auto& id) { return Has(User().TrailEffectArray, id); });
            break;
        case Emoji:
            take(LooksIn<PlayerEmojiConfig>(GoodsType::Emoji),
                 [](auto& id) { return Has(User().playerEmojiArray, id); });
            break;
    }
    std::ranges::stable_partition(looks, [](const Look& look) { return !look.isOwned; });
    return looks;
}

void ExplicitSubPanel::Awake() {
    BaseSubPanel::Awake();
    std::vector<Widget*> buttons;
    kindTab.Fill(std::vector{"皮肤", "方舟", "船灵", "船灯", "表情"}, [&](Tab& tab, const char* name, int) {
        buttons.push_back(tab.Root()->GetComponent<Widget>());
        buttons.back()->text = Utils::GetTranslationSafely(name);
    });
    kindTabs.SetButtons(buttons);
    kindTabs.onSelect = [this](int index) { OnClickBtn(index); };
    heroTabs.onSelect = [this](int) { ShowLooks(); };
    OnReply<S2C_ExplicitItemExchange>([this](const S2C_ExplicitItemExchange& reply) {
        if (reply.rtCode == ApiMessage::Success) ShowLooks();
    });
}

void ExplicitSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    OnClickBtn(kind);
}

void ExplicitSubPanel::OnClickBtn(int newKind, const std::string& hero) {
    kind = newKind;
    kindTabs.ShowSelected(kind);
    ShowHeroes();
    const auto wanted = std::ranges::find(heroes, hero);
    heroTabs.ShowSelected(wanted == heroes.end() ? 0 : static_cast<int>(wanted - heroes.begin()));
    ShowLooks();
    scrollRect->SetNormalizedPosition({0, 1});
}

void ExplicitSubPanel::OpenTab(int newKind, int hero) {
    const auto& places = UserDataManager::characterNameIndexDic;
    const auto found = std::ranges::find(places, hero, [](auto& one) { return one.second; });
    OnClickBtn(std::clamp<int>(newKind, Skin, Emoji), found == places.end() ? "" : std::string(found->first));
}

void ExplicitSubPanel::ShowHeroes() {
    heroes.clear();
    for (const MyRoleData& role : User().roleDataArray) {
        if (kind == Skin && role.roleLevel >= 0 && !LooksOf(Skin, role.role).empty())
            heroes.push_back(role.role);
    }
    if (heroes.size() > 1) heroes.insert(heroes.begin(), "");  // the tab for all heroes
    std::vector<Widget*> buttons;
    heroTab.Fill(heroes, [&](Tab& tab, const std::string& hero, int) {
        buttons.push_back(tab.Root()->GetComponent<Widget>());
        const auto known = UIUtils::FindGoods(static_cast<int>(GoodsType::Character), hero);
        buttons.back()->text = hero.empty() ? Utils::GetTranslationSafely("全部")
                               : known      ? known->name
                                            : hero;
    });
    heroTabs.SetButtons(buttons);
}

void ExplicitSubPanel::ShowLooks() {
    const bool isAny = kind != Skin || !heroes.empty();
    const std::string hero = heroes.empty() ? "" : heroes.at(static_cast<size_t>(heroTabs.Selected()));
    const auto looks = isAny ? LooksOf(kind, hero) : std::vector<Look>();
    noneText->SetActive(looks.empty());
    item.Fill(looks, [&](GiftItemType4& ware, const Look& look, int) {
        ware.Show(look.shown, look.moneyType, look.price, true);
        if (!look.name.empty()) ware.nameTxt->text = look.name;
        UIUtils::SetMaterialColorByRarity(look.shown.config, look.type, *ware.leftTxt);
        ware.discountText->SetActive(!look.discount.empty());
        ware.discountText->text = look.discount;
        if (look.isOwned) ware.ShowOwned();
        ware.previewBtn->SetActive(kind == Skin);
        ware.previewBtn->SetClick([this, skin = look.config] { Preview(skin); });
        if (look.isOwned) {
            ware.buyBtn->SetClick([] { Toast("已拥有该物品"); });
            return;
        }
        ware.Buys<S2C_ExplicitItemExchange>(exchange, look.moneyType, look.price, [look] {
            C2S_ExplicitItemExchange request;
            request.type = look.type;
            request.config = look.config;
            request.num = 1;
            return std::optional(request);
        });
    });
}

void ExplicitSubPanel::Preview(const std::string& skin) {
    std::string hero;
    int number;
    Utils::GetBaseStrAndLevel(skin, hero, number);
    Town::Instance().PreviewPlayer(hero, number, true, Town::GiftPage2);
    UIPanelManager::HidePanel("NewGiftPackNotification");
}

}  // namespace vobrk
