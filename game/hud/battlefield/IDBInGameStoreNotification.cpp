#include "game/hud/battlefield/IDBInGameStoreNotification.h"

#include <algorithm>

#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RunShops.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/hud/HaltRun.h"
#include "game/hud/SendOnce.h"
#include "game/level/shops/IDBStore.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/goods/Goods.h"
#include "game/view/panels/CardTips.h"
#include "game/view/panels/GameItems.h"

namespace vobrk {

namespace {

using Panel = IDBInGameStoreNotification;
using Utils::GetTranslationSafely;

const PanelClass<Panel> registered;

constexpr int cardType = static_cast<int>(ItemType::Card);
constexpr double shortestHold = 0.2;  // seconds

// What can be tempered, at any level.
constexpr std::string_view upgradableIDBCard[] = {
    "IDBSwordCard", "IDBBowCard",     "IDBAxeCard",         "IDBHammerCard", "IDBSpearCard",
    "IDBrifleCard", "IDBStaffCard",   "IDBBoxingCard",      "IDBCdCard",     "IDBSheildCard",
    "IDBSpeedCard", "IDBShuttleCard", "IDBThunderArrowCard"};

bool IsUpgradable(const std::string& card) {
    return std::ranges::any_of(upgradableIDBCard,
                               [&](std::string_view name) { return card.find(name) != card.npos; });
}

// 250 thousandths are "25%", 125 "12.5%".
std::string Percent(int thousandths) {
    return thousandths % 10 == 0 ? Text("{0}%", thousandths / 10)
                                 : Text("{0}.{1}%", thousandths / 10, thousandths % 10);
}

void Ask(IDBStore::Action action, const std::string& place = {}) {
    SendOnce(InputManager::GetIDBStoreOtherMessage(action, place));
}

}  // namespace

void IDBInGameStoreNotification::StoreItem::ShowCard(const std::string& card) {
    SetActive(true);
    UIUtils::SetGameUIItem(cardType, card,
                           {.itemImage = icon.Get(),
                            .rarityImage = rarityImage.Get(),
                            .nameText = nameText.Get(),
                            .introduceText = introductionText.Get(),
                            .raritySpritePath = "Panels/card_"});
    priceGroup->SetActive(false);
    selectImage->SetActive(false);
    purchasedImage->SetActive(false);
}

void IDBInGameStoreNotification::Awake() {
    BaseUIPanel::Awake();
    FillRarities();
    rarityDropdown->onValueChanged.Add(Listener<int>([this](int) { FilterCard(); }));
    for (int i = 0; i < pageBtn.Count(); i++) pageBtn[i].SetClick([this, i] { OnClickPage(i); });
    refreshBtn->SetClick([] { Ask(IDBStore::Refresh); });
    actionBtn->SetClick([this] { OnAction(); });
    AddListener(EventName::RoomEvent::OnIDBStoreRefresh,
                Listener<PropertyHolder*, IDBStoreData*>([this](PropertyHolder* player, IDBStoreData*) {
                    if (player != holder.Get()) return;
                    selectedStoreItem = -1;
                    RefreshStoreView();
                }));
    AddListener(EventName::RoomEvent::OnIDBStoreBuy,
                Listener<PropertyHolder*, int>([this](PropertyHolder* player, int slot) {
                    if (player != holder.Get()) return;
                    UIUtils::PlaySound("ShopBuySoundEffect");
                    if (slot == selectedStoreItem) selectedStoreItem = -1;
                    RefreshStoreView();
                }));
    AddListener(EventName::RoomEvent::OnIDBStoreUpgrade,
                Listener<PropertyHolder*>([this](PropertyHolder* player) {
                    if (player != holder.Get()) return;
                    AudioClipManager::PlayEffectSound("UI/forge");
                    RefreshUpgradeView();
                }));
    AddListener(EventName::GameEvent::OnPlayerStateChange,
                Listener<PropertyHolder*>([this](PropertyHolder* player) {
                    if (player == holder.Get()) RefreshBagView();
                }));
}

void IDBInGameStoreNotification::FillRarities() {
    rarityDropdown->options.clear();
    for (const char* rarity : {"全部", "仙阶", "天阶", "地阶", "玄阶", "黄阶"})
        rarityDropdown->options.push_back({GetTranslationSafely(rarity), nullptr});
    rarityDropdown->RefreshShownValue();
}

void IDBInGameStoreNotification::ShowWithParams(PropertyHolder* player, int newPage,
                                                const std::string& shopID) {
    if (!player) return;
    holder = player;
    shopRow = ShopRefreshableConfig::Instance->Get(shopID);
    RefreshChances();
    Show();
    currentPage = -1;
    OnClickPage(newPage);
}

void IDBInGameStoreNotification::OnShow() {
    BaseUIPanel::OnShow();
    RefreshBagView();
}

// Lets the run go on while a request is being sent, or the simulation wouldn't hear it. The first cards are
// free, so the panel asks for them itself.
void IDBInGameStoreNotification::Update() {
    if (IsShow() && currentPage == Store && holder && !StoreData()) Ask(IDBStore::Refresh);
    if (IsShow()) HaltRun(!InputManager::IsSending());
    if (holder) moneyText->text = std::to_string(holder->money());
}

void IDBInGameStoreNotification::OnHide() {
    LetRunGoOn();
    rarityDropdown->SetValue(0);
}

void IDBInGameStoreNotification::OnClickPage(int newPage) {
    if (newPage == currentPage || !holder) return;
    currentPage = newPage;
    for (int i = 0; i < page.Count(); i++) {
        page[i].SetActive(i == newPage);
        pageBtn[i].SetSprite(i == newPage ? "Panels/tab2_on" : "Panels/tab2");
    }
    selectedStoreItem = -1;
    selectedCard = nullptr;
    RefreshBagView();
    newPage == Store ? RefreshStoreView() : RefreshUpgradeView();
}

// --- The store

const IDBStoreData* IDBInGameStoreNotification::StoreData() const {
    const auto store = idbStore->idbStoreDataDic.find(holder->owner->id);
    return store == idbStore->idbStoreDataDic.end() ? nullptr : &store->second;
}

void IDBInGameStoreNotification::RefreshChances() {
    chance.Fill(shopRow->RefreshRarity, [this](Chance& item, int rarity, int index) {
        item.ChanceImg->SetSprite(Text("Panels/slot_{0}", rarity));
        item.ChanceText->text = Percent(shopRow->RarityProbability.at(static_cast<size_t>(index)));
    });
}

void IDBInGameStoreNotification::RefreshStoreView() {
    if (currentPage != Store || !holder) return;
    HideAction();
    const IDBStoreData* store = StoreData();
    for (int i = 0; i < storeItem.Count(); i++) storeItem[i].SetActive(store);
    refreshCostText->text = std::to_string(store ? store->RefreshCost() : 0);
    if (!store) return;
    for (int i = 0; i < storeItem.Count(); i++) {
        const auto slot = static_cast<size_t>(i);
        const auto place = static_cast<size_t>(store->storeCardIndexInShopRow[slot]);
        const bool isBought = store->storePurchased[slot];
        int reduced = 0, percent = 0;
        const int price = holder->ReduceNum(0, shopRow->Price.at(place), reduced, percent);
        StoreItem& item = storeItem[i];
        item.ShowCard(shopRow->ItemId.at(place));
        item.priceText->text = std::to_string(price);
        item.priceGroup->SetActive(!isBought);
        item.purchasedImage->SetActive(isBought);
        item.selectImage->SetActive(i == selectedStoreItem);
        item.Root()->GetComponent<Widget>()->alpha = isBought ? 0.8f : 1;
        item.itemBtn->SetClick([this, i, isBought] {
            if (!isBought) OnClickStoreItem(i);
        });
        if (i != selectedStoreItem) continue;
        const CardConfigRow& card = *CardConfig::Instance->Get(shopRow->ItemId[place]);
        ShowAction(card.Translate(card.Name_TxLocalize), card.CardRarity, "购买", price);
    }
}

void IDBInGameStoreNotification::OnClickStoreItem(int index) {
    if (index == selectedStoreItem) return;
    selectedStoreItem = index;
    RefreshStoreView();
}

// --- The bag

// Cards to temper, then the places that are free.
void IDBInGameStoreNotification::RefreshBagView() {
    if (!holder || !holder->equipmentManager) return;
    const EquipmentManager& pack = *holder->equipmentManager;
    bag.clear();
    for (auto& card : pack.pickUpCardList)
        if (IsUpgradable(card->row->ID)) bag.push_back(card);
    if (selectedCard && !std::ranges::count(bag, selectedCard)) selectedCard = nullptr;
    const size_t free = static_cast<size_t>(std::max(0, pack.PickUpCardMaxNum() - pack.PickUpCardNum()));
    auto cells = bag;
    cells.resize(bag.size() + free);
    bagItem.Fill(cells, [this](BagItem& item, const auto& card, int index) {
        item.icon->SetActive(card != nullptr);
        item.rarityImage->SetActive(card != nullptr);
        item.selectImage->SetActive(card && card == selectedCard);
        item.SetClick([this, index] { OnClickBagItem(index); });
        ExplainWhileHeld(item, card ? card->row : nullptr);
        if (card)
            UIUtils::SetGameUIItem(cardType, card->row->ID,
                                   {.itemImage = item.icon.Get(), .rarityImage = item.rarityImage.Get()});
    });
    FilterCard();
    if (currentPage == Tempering) RefreshUpgradeView();
}

void IDBInGameStoreNotification::ExplainWhileHeld(const BagItem& item, const CardConfigRow* card) {
    Widget& cell = *item.Root()->GetComponent<Widget>();
    for (Listeners* all : {&cell.onDown, &cell.onUp, &cell.onExit}) all->Clear();
    if (!card) return;
    cell.onDown.Add(Listener<PointerEvent>([this, card, target = Ref(&cell)](auto&) {
        After(shortestHold, [this, card, target, own = ++holds] {
            if (own == holds && target)
                CardTipsNotification::ShowCard(*target, *card, TipsPosition::Up, TipsAlign::Middle);
        });
    }));
    const auto end = Listener<PointerEvent>([this](auto&) {
        holds++;
        UIPanelManager::HidePanel("CardTipsNotification");
    });
    cell.onUp.Add(end);
    cell.onExit.Add(end);
}

// The second of its options is the best rarity.
void IDBInGameStoreNotification::FilterCard() {
    const int option = rarityDropdown->Value(), rarity = 5 - option;
    for (size_t i = 0; i < bag.size(); i++)
        bagItem[static_cast<int>(i)].SetActive(option == 0 || bag[i]->row->CardRarity == rarity);
}

void IDBInGameStoreNotification::OnClickBagItem(int index) {
    const auto place = static_cast<size_t>(index);
    if (currentPage != Tempering || place >= bag.size() || bag[place] == selectedCard) return;
    selectedCard = bag[place];
    RefreshBagView();
}

int IDBInGameStoreNotification::PlaceInPack(const BaseCard* card) const {
    const auto& cards = holder->equipmentManager->pickUpCardList;
    const auto place = std::ranges::find(cards, card, [](auto& one) { return one.get(); });
    return place == cards.end() ? -1 : static_cast<int>(place - cards.begin());
}

// --- Tempering

void IDBInGameStoreNotification::RefreshUpgradeView() {
    if (currentPage != Tempering) return;
    HideAction();
    for (Group<StoreItem>* item : {&upgradeItem1, &upgradeItem2, &upgradeItemMaxLevel})
        (*item)->SetActive(false);
    upgradeArrow->SetActive(false);
    if (!selectedCard) {
        chanceText->text = GetTranslationSafely("请选择可淬炼的宝物");
        return;
    }
    const CardConfigRow& card = *selectedCard->row;
    const auto* row = CardUpgradeConfig::Instance->TryGet(card.ID);
    if (!row || row->UpgradedID.empty()) {
        upgradeItemMaxLevel->ShowCard(card.ID);
        chanceText->text = GetTranslationSafely(row ? "当前宝物已达最高等级" : "当前宝物无法进行淬炼");
        return;
    }
    upgradeItem1->ShowCard(card.ID);
    upgradeItem2->ShowCard(row->UpgradedID);
    upgradeArrow->SetActive(true);
    chanceText->text = GetTranslationSafely("淬炼成功率") + Percent(row->Probability);
    ShowAction(card.Translate(card.Name_TxLocalize), card.CardRarity, "淬炼", row->Cost);
}

// --- What is chosen

void IDBInGameStoreNotification::ShowAction(const std::string& name, int rarity, const char* action,
                                            int cost) {
    selectedNameText->text = name;
    selectedNameText->textColor = UIUtils::GetGameItemColor(rarity);
    actionBtn->SetActive(true);
    actionText->text = GetTranslationSafely(action);
    actionCostText->text = std::to_string(cost);
}

void IDBInGameStoreNotification::HideAction() {
    selectedNameText->text.clear();
    actionBtn->SetActive(false);
}

void IDBInGameStoreNotification::OnAction() {
    if (!holder) return;
    if (currentPage == Store && selectedStoreItem >= 0) Ask(IDBStore::Buy, std::to_string(selectedStoreItem));
    const int place = selectedCard ? PlaceInPack(selectedCard.get()) : -1;
    if (currentPage == Tempering && place >= 0) Ask(IDBStore::Upgrade, std::to_string(place));
}

}  // namespace vobrk
