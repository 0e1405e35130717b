#include "game/panels/cards/NewCardPackageEditorSubPanel.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/TextUtils.h"
#include "game/panels/cards/EditLog.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIPositions.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<NewCardPackageEditorSubPanel> registered;

}  // namespace

void NewCardPackageEditorSubPanel::Awake() {
    BaseSubPanel::Awake();
    cardPutInLightImage->SetActive(false);
    finishBtn->SetClick([this] { OnFinishBtnClick(); });
    sortBtn->SetClick([this] {
        UIPanelManager::ShowPanel("NewCardPackageEditorSortNotification", cardList, "", "", true);
    });
    cardComboGridRect->SetClick([this] { OnCardComboGridRectClick(); });
    OnReply<S2C_ChangeNewCardPage>([this](const S2C_ChangeNewCardPage& reply) {
        if (reply.rtCode == ApiMessage::Success && reply.index == page && cardList == sent) Close();
    });
}

void NewCardPackageEditorSubPanel::OnHide() { titleRect->Land(); }

void NewCardPackageEditorSubPanel::Edit(int newPage, Vector2 from) {
    page = newPage;
    const auto& stored = Decks::Owned().newCardPageDataList.at(static_cast<size_t>(page));
    cardList.assign(stored.newCardPackageConfig.begin(), stored.newCardPackageConfig.end());
    sent = cardList;
    newest.clear();
    Show();
    UpdateView();
    moveRect->alpha = 0;
    titleRect->FlyFrom(from, [this] { Animate::Fade(*moveRect.Object(), 1, 0.3f); });
}

bool NewCardPackageEditorSubPanel::IsFull() const {
    return std::ssize(cardList) >= PlayerNewCardPackageData::MaxPageCardNum();
}

void NewCardPackageEditorSubPanel::UpdateView() {
    const auto& decks = Decks::Owned().newCardPageDataList;
    if (page >= std::ssize(decks)) return Close();
    titleRect->UpdateView(decks[static_cast<size_t>(page)], page, cardList);
    UpdateCardComboGrid();
    cardItem.Fill(cardList, [this](CardItem& item, const std::string& card, int index) {
        item.SetNewCardPackage(card);
        item.fill->SetActive(card == newest);
        item.cardBtn->SetClick([this, card, index] {
            UIPanelManager::ShowPanel("NewCardBoxNotification", card, index, cardList);
        });
        item.deleteBtn->SetClick([this, card] { Remove(card); });
    });
    emptyText->SetActive(cardList.empty());
    cardPageNumText->text = Text("{0}/{1}", cardList.size(), PlayerNewCardPackageData::MaxPageCardNum());
}

// --- Adding and removing cards

void NewCardPackageEditorSubPanel::AddCardList(const Decks::Cards& cards) {
    if (std::ssize(cardList) + std::ssize(cards) > PlayerNewCardPackageData::MaxPageCardNum())
        return Decks::Refuse("NumOverflow");
    for (const std::string& card : cards) {
        if (std::ranges::count(cardList, card) > 0) continue;
        const std::string other = Decks::Excluding(cardList, card);
        if (!other.empty()) {
            Toast("CardToast", Decks::NameOf(card), Decks::NameOf(other));
            continue;
        }
        cardList.push_back(card);
        newest = card;
    }
    UpdateView();
    After(0.5, [this] {
        newest.clear();
        for (int i = 0; i < cardItem.Count(); i++) cardItem[i].fill->SetActive(false);
    });
    onChange();
}

void NewCardPackageEditorSubPanel::Remove(const std::string& card) {
    std::erase(cardList, card);
    UpdateView();
    onChange();
}

void NewCardPackageEditorSubPanel::SetOrder(const Decks::Cards& cards) {
    if (std::ranges::is_permutation(cards, cardList)) cardList = cards;
    UpdateView();
}

bool NewCardPackageEditorSubPanel::UpdateCardPutInLightImage(Vector2 place) {
    const Rect zone = Utils::GetUIWorldRect(*cardPutInLightImage);
    const bool isInside = place.x >= zone.x && place.x < zone.x + zone.width && place.y >= zone.y &&
                          place.y < zone.y + zone.height;
    constexpr Color outside{1, 0.88f, 0.6f}, fits{0.61f, 0.94f, 0.44f}, isFull{1, 0.54f, 0.47f};
    cardPutInLightImage->color = !isInside ? outside : IsFull() ? isFull : fits;
    return isInside;
}

void NewCardPackageEditorSubPanel::OnNewCardPackageCardItemEndDrag(Vector2 place, const std::string& card) {
    if (UpdateCardPutInLightImage(place)) AddCardList({card});
}

// --- Combos

Decks::Combos NewCardPackageEditorSubPanel::PossibleCombos() const {
    return Decks::PossibleIn(cardList,
                             PlayerNewCardPackageData::MaxPageCardNum() - static_cast<int>(cardList.size()));
}

void NewCardPackageEditorSubPanel::UpdateCardComboGrid() {
    constexpr size_t places = 6;
    Decks::Combos shown = Decks::CompleteIn(cardList);
    const size_t complete = shown.size();
    for (const auto* row : PossibleCombos()) shown.push_back(row);
    const bool isCut = shown.size() > places, hasPossible = shown.size() > complete;
    cardComboGridLightImage->SetActive(hasPossible);
    if (isCut) shown.resize(places);
    combo.Fill(shown, [&](ComboImage& item, const CardComboConfigRow* row, int index) {
        const bool standsForMore = isCut && index + 1 == std::ssize(shown);
        item.icon->SetSprite(standsForMore ? "NewCardBoxNotiffiction/cardGroupIcon_ellipsis"
                                           : row->IconSpritePath);
        if (item.blink) item.blink->Kill();
        item.blink = nullptr;
        item.icon->alpha = 1;
        if (static_cast<size_t>(index) >= complete || (standsForMore && hasPossible))
            item.blink = Animate::Blink(*item.icon.Object(), 0.2f, 0.5f);
    });
}

void NewCardPackageEditorSubPanel::OnCardComboGridRectClick() {
    if (combo.Count() > 0)
        UIPanelManager::ShowPanel("CardcombinationNotification", cardList, PossibleCombos());
}

// --- The end

void NewCardPackageEditorSubPanel::OnFinishBtnClick() {
    SDKEventManager::SendAfterGuide(44012);
    const NewCardPageData& stored = Decks::Owned().newCardPageDataList.at(static_cast<size_t>(page));
    if (std::ssize(cardList) > PlayerNewCardPackageData::MaxPageCardNum())
        return Decks::Refuse("NumOverflow");
    if (stored.isWear && cardList.empty()) return Decks::Refuse("CardNumNotEnoughReason");
    ReportDeckEdit();
    if (std::ranges::equal(stored.newCardPackageConfig, cardList)) return Close();
    if (saving) return;
    sent = cardList;
    C2S_ChangeNewCardPage request;
    request.index = page;
    request.newCardPackageConfig.assign(cardList.begin(), cardList.end());
    saving.Ask<S2C_ChangeNewCardPage>(request);
}

void NewCardPackageEditorSubPanel::Close() { onClose(); }

}  // namespace vobrk
