#include "game/hud/summer/SummerSlots.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Kinds.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"
#include "game/view/panels/GameItems.h"

namespace vobrk {

namespace {

constexpr float Base = 0.3f;  // seconds
constexpr float Gap = 10;

const Kinds<Component>::Of<SummerSlots> registered;

const PropertyHolder& Player() { return *PropertyManager::Instance()->localPlayer; }

int TypeOf(const DDSSlotData& slot) {
    constexpr ItemType types[] = {ItemType::Weapon, ItemType::CardPackage, ItemType::Card, ItemType::Bottle};
    return static_cast<int>(types[slot.type]);
}

const char* KindOf(const DDSSlotData& slot) {
    constexpr const char* kinds[] = {"武器", "卡牌", "宝物", "药瓶"};
    const bool isSigil =
        slot.type == DDSSlotData::Card &&
        CardConfig::Instance->Get(slot.config)->Icon.find("PetSigilIconNew") != std::string::npos;
    return isSigil ? "魔印" : kinds[slot.type];
}

bool IsFilled(const DDSSlotData& slot) { return slot.lockStatus >= DDSSlotData::Filled; }

}  // namespace

// --- One slot

void SummerSlots::DDSItem::Show(const DDSSlotData& slot, int place) {
    const bool isEmpty = slot.lockStatus == DDSSlotData::Empty;
    if (turn) turn->Kill();
    SetOpenness(0);
    icon->SetActive(!isEmpty);
    priceGroup->SetActive(!isEmpty);
    ShowLock(slot);
    if (IsFilled(slot)) {
        UIUtils::SetGameUIItem(TypeOf(slot), slot.config,
                               {.itemImage = icon.Get(),
                                .rarityImage = btn.Get(),
                                .nameText = nameText.Get(),
                                .raritySpritePath = "Panels/card_"});
        icon->Fill(slot.type == DDSSlotData::Weapon ? -25 : 0);  // weapons leave room around themselves
        priceText->text = std::to_string(slot.price);
        return;
    }
    btn->SetSprite("Panels/card_0");
    icon->SetSprite("Signs/lock");
    icon->Fill();
    nameText->text = isEmpty ? Utils::GetTranslationSafely("等待刷新") : "";
    nameText->textColor = {};
    priceText->text = std::to_string(SlotShop::ddsUnlockSlotCost.at(place));
}

void SummerSlots::DDSItem::ShowLock(const DDSSlotData& slot) {
    const bool isKept = slot.lockStatus == DDSSlotData::Kept;
    lockObj->SetActive(isKept);
    lockBtn->SetActive(IsFilled(slot));
    lockBtn->text = Utils::GetTranslationSafely(isKept ? "点击解锁" : "锁定");
    lockBtn->textColor = isKept ? Utils::RGBAInt2Color(255, 92, 92) : Utils::RGBAInt2Color(29, 255, 38);
}

void SummerSlots::DDSItem::Open(bool isOpen) {
    if (turn) turn->Kill();
    turn = Tween::To<float>(
        Root(), [this] { return openness; }, [this](float share) { SetOpenness(share); }, isOpen, Base / 2);
}

void SummerSlots::DDSItem::SetOpenness(float share) {
    openness = share;
    btn->anchoredPosition.y = 35 * share;
    showGroup->SetActive(share > 0);
    showGroup->alpha = share;
    hideGroup->alpha = 1 - share;
    const float size = 1 + 0.2f * share;
    priceGroup->Owner()->localScale = {size, size};
}

// --- What the player does

void SummerSlots::Do(SlotShop::Action action, int place) {
    InputManager::Send(InputManager::GetGameDreamDramaSummerOtherMessage(action, std::to_string(place)));
}

const SlotShop::Slots& SummerSlots::Slots() {
    return slotShop->ddsSlotDataDic.find(Player().owner->trueIndex)->second;
}

bool SummerSlots::IsBusy() const { return Clock::Seconds() < busyUntil; }
void SummerSlots::BeBusyFor(float seconds) { busyUntil = Clock::Seconds() + seconds; }

void SummerSlots::Awake() {
    FadingPage::Awake();
    AddListener(EventName::RoomEvent::OnDDSRefresh, On(this, &SummerSlots::OnRefresh));
    AddListener(EventName::RoomEvent::OnDDSSlotStatusChange, On(this, &SummerSlots::OnSlotStatusChange));
    AddListener(EventName::GameEvent::OnWeaponChange, On(this, &SummerSlots::OnWeaponChange));
    refreshBtn->AddClick([this] {
        if (IsBusy()) return;
        BeBusyFor(2);  // or until it is told how that went
        Do(SlotShop::Refresh, 0);
    });
    refreshTips->text = Utils::GetTranslationSafely("刷新提示");
    detailGroup->detailCloseBtn->SetClick([this] { detailGroup->SetActive(false); });
    detailGroup->SetActive(false);
    lightImage->alpha = 0;
    refreshTips->alpha = 0;
}

void SummerSlots::OnShow() {
    FadingPage::OnShow();
    Animate::Fade(*refreshTips.Object(), 1, Base)->SetDelay(5);
    ddsItem.Fill(Slots(), [this](DDSItem& item, const DDSSlotData&, int place) {
        item.Root()->GetComponent<Widget>()->anchoredPosition.x =
            ddsItem->anchoredPosition.x + static_cast<float>(place) * (ddsItem->sizeDelta.x + Gap);
        item.btn->alpha = 0;
        item.btn->SetClick([this, place] { Press(place); });
        item.buyBtn->text = Utils::GetTranslationSafely("购买");
        item.buyBtn->SetClick([this, place] { Buy(place); });
        item.lockBtn->SetClick([this, place] { Lock(place); });
        ComeIn(place, 0.5f + static_cast<float>(place) * 0.1f);
    });
}

void SummerSlots::Update() {
    if (!PropertyManager::Instance()->localPlayer) return;
    const bool isFree = Player().ContainsBuffSkill(SlotShop::FreeRefresh);
    refreshCostText->text = isFree ? Utils::GetTranslationSafely("免费")
                                   : std::to_string(slotShop->ddsRefreshCostDic[Player().owner->trueIndex]);
}

void SummerSlots::Press(int place) {
    if (IsBusy() || Slots()[place].lockStatus == DDSSlotData::Empty) return;
    Select(place == selectIndex ? -1 : place);
}

void SummerSlots::Buy(int place) {
    if (IsBusy()) return;
    if (Slots()[place].lockStatus == DDSSlotData::Locked) return Do(SlotShop::BuySlot, place);
    if (!IsFilled(Slots()[place])) return;
    Select(-1);
    Do(SlotShop::BuyReward, place);
}

void SummerSlots::Lock(int place) {
    if (IsBusy() || !IsFilled(Slots()[place])) return;
    Do(Slots()[place].lockStatus == DDSSlotData::Kept ? SlotShop::UnlockSlot : SlotShop::LockSlot, place);
}

// --- The slot that was tapped

void SummerSlots::Select(int place) {
    const int before = std::exchange(selectIndex, place);
    if (before >= 0) ddsItem[before].Open(false);
    Animate::Fade(*lightImage.Object(), place >= 0, 0.2f);
    if (place >= 0) {
        ddsItem[place].Open(true);
        const Vector2 there{ddsItem[place].Root()->GetComponent<Widget>()->anchoredPosition.x,
                            lightImage->anchoredPosition.y};
        Animate::Move(*lightImage.Object(), there, 0.2f);
    }
    ShowDetail();
}

void SummerSlots::ShowDetail() {
    const bool isShown = selectIndex >= 0 && IsFilled(Slots()[selectIndex]);
    detailGroup->SetActive(isShown);
    if (!isShown) return;
    auto& box = *detailGroup->Root()->GetComponent<Widget>();
    const float slotPlace = ddsItem[selectIndex].Root()->GetComponent<Widget>()->anchoredPosition.x;
    const float most = (Widget::DesignSize.x - box.sizeDelta.x) / 2 - Gap;
    box.anchoredPosition.x = std::clamp(slotPlace, -most, most);
    const DDSSlotData& slot = Slots()[selectIndex];
    const bool isWeapon = slot.type == DDSSlotData::Weapon;
    Detail& detail = *detailGroup;
    UIUtils::SetGameUIItem(TypeOf(slot), slot.config,
                           {.nameText = detail.detailNameText.Get(),
                            .introduceText = detail.detailIntroduceText.Get(),
                            .rarityText = detail.detailTypeText.Get()});
    detail.detailTypeText->text += " " + Utils::GetTranslationSafely(KindOf(slot));
    detail.detailIntroduceText->SetActive(!isWeapon);
    detail.weaponContent->SetActive(isWeapon);
    detail.accumulateWeaponObj->SetActive(false);
    if (!isWeapon) return;
    const WeaponConfigRow& row = *WeaponConfig::Instance->Get(slot.config);
    const BaseWeapon* carried = Player().equipmentManager->weapon.Get();
    detail.weaponContent->Show(row, carried ? carried->weaponRow : nullptr);
    detail.accumulateWeaponObj->SetActive(IsAccumlateWeapon(row));
}

void SummerSlots::OnWeaponChange(BaseWeapon*) {
    if (detailGroup->Root()->IsActiveSelf()) ShowDetail();
}

// --- What the level answers

void SummerSlots::OnRefresh(bool isDone) {
    if (!isDone) return BeBusyFor(0);
    Select(-1);
    Animate::PunchScale(*refreshBtn.Object(), {0.15f, 0.15f}, Base);
    refreshTips->SetActive(false);
    float delay = 0;
    for (int place = 0; place < ddsItem.Count(); place++) {
        const int status = Slots()[place].lockStatus;
        if (status != DDSSlotData::Empty && status != DDSSlotData::Filled) continue;
        After(delay, [this, place] { DropAndComeIn(place, {0, -300}); });
        delay += Base / 3;
    }
    BeBusyFor(delay + 0.5f);
}

void SummerSlots::OnSlotStatusChange(int place, int before) {
    BeBusyFor(Base);
    if (before >= DDSSlotData::Filled && IsFilled(Slots()[place]))
        return ddsItem[place].ShowLock(Slots()[place]);
    UIUtils::PlaySound("ShopBuySoundEffect");
    if (place == selectIndex) Select(-1);
    DropAndComeIn(place, {0, before == DDSSlotData::Locked ? -300.0f : 300.0f});
}

// --- Cards on their way

void SummerSlots::DropAndComeIn(int place, Vector2 way) {
    SceneObject& card = *ddsItem[place].btn.Object();
    Animate::Move(card, way, Base)->SetEase(Ease::InOutBack);
    Animate::Fade(card, 0, Base);
    ComeIn(place, Base);
}

void SummerSlots::ComeIn(int place, float delay) {
    ddsItem[place].btn->interactable = false;
    After(delay, [this, place] {
        DDSItem& item = ddsItem[place];
        item.Show(Slots()[place], place);
        SceneObject& card = *item.btn.Object();
        const auto& slot = *item.Root()->GetComponent<Widget>();
        item.btn->interactable = true;
        item.btn->anchoredPosition = refreshBtn->anchoredPosition - slot.anchoredPosition;
        item.btn->alpha = 0;
        Animate::Move(card, {}, Base);
        Animate::Fade(card, 1, Base)->SetEase(Ease::InQuad);
        Animate::PunchScale(card, {0.1f, 0.1f}, Base);
    });
}

}  // namespace vobrk
