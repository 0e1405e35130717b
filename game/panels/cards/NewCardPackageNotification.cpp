#include "game/panels/cards/NewCardPackageNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/HotPatchMessages.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIPositions.h"
#include "game/ui/dialogs/Confirm.h"

namespace vobrk {

namespace {

const PanelClass<NewCardPackageNotification> registered;

constexpr const char* tutorialCard = "BeginnerGuideBloodMageCard";

Decks::Cards AllCards() {
    Decks::Cards cards = PlayerNewCardPackageData::GetAllCardList();
    std::erase(cards, tutorialCard);
    return cards;
}

}  // namespace

void NewCardPackageNotification::Awake() {
    BaseUIPanel::Awake();
    maskWhenDragObj->SetActive(false);
    carried->SetActive(false);
    combinationbtn->SetClick([] { UIPanelManager::ShowPanel("NewCombinationDrawingNotification"); });
    sortBtn->SetClick([this] { OnSortBtnClick(); });
    oneStartBtn->SetClick([this] { OnOneStartBtnClick(); });
    myPageObj->onEdit = [this](int deck) { Edit(deck); };
    editorModeObj->onChange = [this] { UpdateCardScrollView(); };
    editorModeObj->onClose = [this] { EndEdit(); };
    SetFilters();
    AddListener(EventName::UserDataEvent::OnNewPackageAllPanelUpdate,
                On(this, &NewCardPackageNotification::UpdateView));
}

void NewCardPackageNotification::OnShow() {
    BaseUIPanel::OnShow();
    myPageObj->Show();
    UpdateView();
    UpdateCardScrollView(true);
}

void NewCardPackageNotification::OnHide() {
    StopDragging();
    editorIndex = -1;
    editorModeObj->Hide();
    selectCardObj->Hide();
}

void NewCardPackageNotification::UpdateView() {
    IsEditing() ? editorModeObj->UpdateView() : myPageObj->UpdateView();
    UpdateCardScrollView();
    GetCardcollection();
}

void NewCardPackageNotification::Edit(int deck) {
    editorIndex = deck;
    const Vector2 from = myPageObj->PlaceOfOpen();
    myPageObj->Hide();
    editorModeObj->Edit(deck, from);
    UpdateCardScrollView(true);
}

void NewCardPackageNotification::EndEdit() {
    if (!IsEditing()) return;
    editorIndex = -1;
    editorModeObj->Hide();
    myPageObj->Show();
    myPageObj->UpdateView();
    myPageObj->Return();
    UpdateCardScrollView(true);
}

// Gilded cards don't count for the collection.
void NewCardPackageNotification::GetCardcollection() {
    Decks::Cards cards = AllCards();
    std::erase_if(cards, [](const std::string& id) { return CardConfig::Instance->Get(id)->IsCollect; });
    const auto owned =
        std::ranges::count_if(cards, [](auto& id) { return Decks::Owned().GetCardLevel(id) >= 0; });
    int most = 0;
    for (const std::string& card : cards) most += NewCardPackageConfig::Instance->Get(card)->Level;
    const int stars = Decks::Owned().GetCardTotalStarLevel();
    auto share = [](auto some, auto all) {
        return all > 0 ? static_cast<float>(some) / static_cast<float>(all) : 0;
    };
    collectionslider->SetValue(share(owned, cards.size()));
    collectiontext->text = Text("{0}/{1}", owned, cards.size());
    starslider->SetValue(share(stars, most));
    startext->text = Text("{0}/{1}", stars, most);
}

void NewCardPackageNotification::OnOneStartBtnClick() {
    Confirm("是否一键升星所有卡牌", [self = Ref<NewCardPackageNotification>(this)] {
        C2S_LevelCard request;
        request.newCardPackageConfig = "all";
        if (self) self->raising.Ask<Room_ForKelvo>(request);
    });
}

// --- The list

Decks::Cards NewCardPackageNotification::ShownCards() {
    Decks::Cards cards = AllCards();
    Decks::Owned().SortCardList(cards, Wanted());
    constexpr int upgrade = 4, possible = 1;
    const int wanted = selectCardObj->Chosen(upgrade);
    if (wanted != 0) {
        std::erase_if(cards, [&](const std::string& id) {
            return Decks::Owned().CanLevelUp(id) != (wanted == possible);
        });
    }
    return cards;
}

void NewCardPackageNotification::UpdateCardScrollView(bool isAnother) {
    if (!dragged.empty()) {
        isOld = true;
        return;
    }
    curCardList = ShownCards();
    std::vector<Line> lines;
    constexpr size_t inALine = 5;
    auto typeOf = [](const std::string& id) {
        return NewCardPackageConfig::Instance->Get(id)->NewCardTypeConfig;
    };
    std::vector<int> types;
    for (const std::string& id : curCardList) {
        if (std::ranges::count(types, typeOf(id)) == 0) types.push_back(typeOf(id));
    }
    for (int type : types) {
        lines.push_back({type, {}});
        for (const std::string& id : curCardList) {
            if (typeOf(id) != type) continue;
            if (lines.back().cards.empty() || lines.back().cards.size() == inALine)
                lines.push_back({type, {}});
            lines.back().cards.push_back(id);
        }
    }
    noneObj->SetActive(lines.empty());
    oneStartBtn->SetActive(
        std::ranges::any_of(curCardList, [](auto& id) { return Decks::Owned().CanLevelUp(id); }));
    const int count = static_cast<int>(lines.size());
    cardScrollRect.Fill(
        count,
        [this, lines = std::move(lines)](CardItemGroup& item, int index) {
            Fill(item, lines[static_cast<size_t>(index)]);
        },
        isAnother);
}

void NewCardPackageNotification::Fill(CardItemGroup& item, const Line& line) {
    const NewCardTypeConfigRow& type = *NewCardTypeConfig::Instance->Get(line.type);
    item.CardType->SetActive(line.cards.empty());
    item.typeImg->SetSprite(type.UISmallSprite);
    item.typeNameTxt->text = type.Translate(type.Name_TxLocalize);
    item.card.Fill(line.cards, [this](CardItem& face, const std::string& card, int) { Fill(face, card); });
}

void NewCardPackageNotification::Fill(CardItem& item, const std::string& card) {
    const NewCardPackageConfigRow& row = *NewCardPackageConfig::Instance->Get(card);
    const bool isOwned = Decks::Owned().GetCardLevel(card) >= 0;
    const bool isInDeck = IsEditing() && std::ranges::count(editorModeObj->CardList(), card) > 0;
    item.SetNewCardPackage(card);
    item.cardexplan->text = row.Translate(row.CardExplanation_TxLocalize);
    constexpr int epic = 2;
    item.cardeffect->SetActive(row.Rarity > epic || (row.Rarity == epic && row.IsCollect));
    item.lockobj->SetActive(!isOwned);
    item.hook->SetActive(isInDeck);
    item.risingstar->SetActive(Decks::Owned().CanLevelUp(card));
    item.cardbg->dragsUpright = false;  // dragging up or down scrolls the list
    if (IsEditing() && isOwned && !isInDeck) {
        item.cardbg->SetDrag({.begin = [this, card] { OnBeginDrag(card); },
                              .move =
                                  [this, card](Vector2 place) {
                                      if (dragged == card) OnDrag(place);
                                  },
                              .end =
                                  [this, card](Vector2 place) {
                                      if (dragged != card) return;
                                      StopDragging();
                                      editorModeObj->OnNewCardPackageCardItemEndDrag(place, card);
                                  },
                              .cancel =
                                  [this, card] {
                                      if (dragged == card) StopDragging();
                                  }});
    } else {
        item.cardbg->SetDrag({});
    }
    item.cardbg->SetClick([this, card] {
        const int place = static_cast<int>(std::ranges::find(curCardList, card) - curCardList.begin());
        UIPanelManager::ShowPanel("NewCardBoxNotification", card, place, curCardList);
    });
}

// --- Dragging

void NewCardPackageNotification::OnBeginDrag(const std::string& card) {
    if (!dragged.empty()) return;  // one at a time
    dragged = card;
    maskWhenDragObj->SetActive(true);
    carried->SetNewCardPackage(card);
    carried->SetActive(true);
    editorModeObj->cardPutInLightImage->SetActive(true);
}

void NewCardPackageNotification::OnDrag(Vector2 place) {
    Utils::SetUIWorldPos(*carried.Get(), place);
    editorModeObj->UpdateCardPutInLightImage(place);
}

void NewCardPackageNotification::StopDragging() {
    dragged.clear();
    maskWhenDragObj->SetActive(false);
    carried->SetActive(false);
    editorModeObj->cardPutInLightImage->SetActive(false);
    if (std::exchange(isOld, false)) UpdateCardScrollView();
}

}  // namespace vobrk
