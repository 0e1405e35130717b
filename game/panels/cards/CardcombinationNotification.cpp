#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/Collections.h"
#include "game/core/TextUtils.h"
#include "game/panels/cards/NewCardPackageEditorSubPanel.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

// The combos that a deck completes, and those that it could still complete.
class CardcombinationNotification : public BaseUIPanel {
public:
    struct CardClass : CardFace {
        EL(Box, darkObj);  // the deck doesn't have it
        EL(Image, cardLight);
    };
    struct CardItem : Elements {  // a combo with its cards
        EL(Image, ComboCardIcon);
        EL(Label, ComboCardName);
        Rows<CardClass> card{*this, "card"};
        EL(Image, Light);
        TweenPtr blink;
    };
    struct CardDataClass : Elements {
        EL(Label, cardType);
        EL(Image, comboIcon);
        Group<CardFace> cardicon{*this, "cardicon"};
        EL(Label, cardname);
        EL(Label, cardinfo);
        EL(Label, cardaction);
        EL(Button, Btn);
    };
    EL(Button, closeBtn);
    Rows<CardItem> showItem{*this, "showItem"};
    EL(Box, noneObj);
    Group<CardDataClass> CardData{*this, "CardData"};

    void ShowWithParams(Decks::Cards cards, Decks::Combos mayBeCardComboList) {
        deck = std::move(cards);
        possible = std::move(mayBeCardComboList);
        Show();
        UpdateView();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        CardData->Btn->SetClick([this] { OnClickCompleteBtn(); });
    }

private:
    void UpdateView() {
        shown = Decks::CompleteIn(deck);
        complete = shown.size();
        for (const auto* row : possible) {
            if (!Utils::ArrayContain(shown, row)) shown.push_back(row);
        }
        noneObj->SetActive(shown.empty());
        CardData->SetActive(!shown.empty());
        showItem.Fill(shown,
                      [this](CardItem& item, const CardComboConfigRow* row, int) { Fill(item, *row); });
        if (!shown.empty()) OnClickCombo(*shown[0]);
    }

    bool IsComplete(const CardComboConfigRow& row) const {
        return std::ranges::find(shown, &row) - shown.begin() < static_cast<ptrdiff_t>(complete);
    }

    void Fill(CardItem& item, const CardComboConfigRow& row) {
        item.ComboCardIcon->SetSprite(row.IconSpritePath);
        item.ComboCardName->text = row.Translate(row.Name_TxLocalize);
        item.ComboCardName->textColor = Utils::Int2Color(IsComplete(row) ? 0x9CF070 : 0xFF8A78);
        if (item.blink) item.blink->Kill();
        item.blink = nullptr;
        item.ComboCardIcon->alpha = 1;
        if (!IsComplete(row)) item.blink = Animate::Blink(*item.ComboCardIcon.Object(), 0.3f, 1);
        item.card.Fill(row.CardConfig, [&](CardClass& face, const std::string& card, int) {
            face.SetNewCardPackage(card);
            face.darkObj->SetActive(!Decks::Has(deck, card));
            face.SetClick([this, card] { OnClickCard(card); });
        });
        item.SetClick([this, &row] { OnClickCombo(row); });
    }

    // --- The chosen card or combo

    void Light(const CardComboConfigRow* combo, const std::string& card) {
        for (int i = 0; i < showItem.Count(); i++) {
            const CardComboConfigRow& row = *shown[static_cast<size_t>(i)];
            showItem[i].Light->SetActive(&row == combo);
            for (int k = 0; k < showItem[i].card.Count(); k++)
                showItem[i].card[k].cardLight->SetActive(row.CardConfig[static_cast<size_t>(k)] == card);
        }
    }

    void OnClickCombo(const CardComboConfigRow& row) {
        chosen = &row;
        Light(&row, "");
        CardDataClass& data = *CardData;
        data.cardicon->SetActive(false);
        data.comboIcon->SetActive(true);
        data.comboIcon->SetSprite(row.IconSpritePath);
        data.cardType->text = Utils::GetTranslationSafely("卡牌组合");
        data.cardname->text = row.Translate(row.Name_TxLocalize);
        data.cardinfo->text = row.Translate(row.Introduction_TxLocalize);
        ShowState("已配齐", IsComplete(row));
        data.cardaction->SetActive(IsComplete(row));
        data.Btn->SetActive(!IsComplete(row));
    }

    void OnClickCard(const std::string& card) {
        chosen = nullptr;
        Light(nullptr, card);
        CardDataClass& data = *CardData;
        data.comboIcon->SetActive(false);
        data.cardicon->SetActive(true);
        data.cardicon->SetNewCardPackage(card);
        data.cardType->text = Utils::GetTranslationSafely("卡牌");
        data.cardname->text = Decks::NameOf(card);
        data.cardinfo->text = Decks::EffectOf(card, Decks::Owned().GetCardLevel(card));
        const bool isIn = Decks::Has(deck, card);
        ShowState(isIn ? "已入卡组" : "未入卡组", isIn);
        data.cardaction->SetActive(true);
        data.Btn->SetActive(false);
    }

    void ShowState(const char* text, bool isGood) {
        CardData->cardaction->text = Utils::GetTranslationSafely(text);
        CardData->cardaction->textColor = Utils::Int2Color(isGood ? 0x9CF070 : 0xA4AECE);
    }

    void OnClickCompleteBtn() {
        auto* editor = UIPanelManager::GetPanel<NewCardPackageEditorSubPanel>();
        if (!chosen || !editor || !editor->IsShow()) return;
        const CardComboConfigRow& wanted = *chosen;
        editor->AddCardList(Decks::MissingFor(wanted, deck));
        deck = editor->CardList();
        possible = editor->PossibleCombos();
        UpdateView();
        if (Utils::ArrayContain(shown, &wanted)) OnClickCombo(wanted);
    }

    Decks::Cards deck;
    Decks::Combos possible;
    Decks::Combos shown;  // the complete ones first
    size_t complete = 0;
    const CardComboConfigRow* chosen = nullptr;
};

const auto registered = PanelClass<CardcombinationNotification>().Sample(
    Decks::Cards{"Fire_FlameFusionCard", "Fire_AccumlateBurningCard", "Fire_WindbreakerCard"},
    Decks::Combos());

}  // namespace

}  // namespace vobrk
