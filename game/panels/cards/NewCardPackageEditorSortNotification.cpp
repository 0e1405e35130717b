#include <algorithm>

#include "game/config/tables/Cards.h"
#include "game/core/TextUtils.h"
#include "game/panels/cards/NewCardPackageEditorSubPanel.h"
#include "game/ui/Toast.h"
#include "game/ui/UIDragItem.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIPositions.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

// The order in which a run activates the cards of a deck. Players change it by dragging the cards. Of
// somebody else's deck they see only the first ten.
class NewCardPackageEditorSortNotification : public BaseUIPanel {
public:
    struct CardItem : CardFace {
        EL(Image, light);  // it is part of the chosen combo
        EL(Label, sortNum);
        EL(Box, secret);
        EL(UIDragItem, cardinfo);
    };
    struct ComboCardItem : Elements {
        EL(Image, Icon);
        EL(Image, Light);
    };
    EL(Label, titleText);
    EL(Label, contentText);
    EL(Button, closeBtn);
    Rows<CardItem> card{*this, "card"};
    Rows<ComboCardItem> combocard{*this, "combocard"};
    EL(Box, downBg);
    EL(Button, saveBtn);
    Group<CardFace> carried{*this, "carried"};

    void ShowWithParams(Decks::Cards sortCardList, std::string title, std::string content, bool needDrag) {
        StopDragging();
        CardList = std::move(sortCardList);
        IsNeedDrag = needDrag;
        titleText->text = title.empty() ? Utils::GetTranslationSafely("自动激活说明") : title;
        contentText->text = content.empty() ? Utils::GetTranslationSafely(
                                                  "拖拽即可调整卡牌顺序，卡牌会按照顺序在局内自动激活。\n"
                                                  "若不想自动激活，局内局外都可在猎魔设置里面设置")
                                            : content;
        saveBtn->SetActive(needDrag);
        downBg->SetActive(needDrag);
        Show();
        ShowCombos();
        ShowCards(CardList);
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        carried->SetActive(false);
        saveBtn->SetClick([this] { OnClickSaveBtn(); });
    }
    void OnHide() override { StopDragging(); }

private:
    // --- The cards

    void ShowCards(const Decks::Cards& cards) {
        card.Fill(cards, [this](CardItem& item, const std::string& id, int index) {
            constexpr int mostOfOthers = 10;
            const bool isShown = IsNeedDrag || index < mostOfOthers;
            item.SetNewCardPackage(id);
            item.sortNum->text = std::to_string(index + 1);
            item.secret->SetActive(!isShown);
            item.Root()->GetComponent<Widget>()->alpha = id == dragged ? 0.35f : 1;
            item.light->SetActive(IsInCombo(id));
            if (!dragged.empty()) return;  // the drag ends with the callbacks it began with
            if (!IsNeedDrag) return item.cardinfo->SetDrag({});
            item.cardinfo->SetDrag({.begin = [this, id] { OnBeginDrag(id); },
                                    .move = [this, id](Vector2 place) { OnDrag(id, place); },
                                    .end = [this, id](Vector2 place) { OnEndDrag(id, place); },
                                    .cancel = [this] { CancelDrag(); }});
        });
    }

    void ShowCombos() {
        chosen = nullptr;
        combos = IsNeedDrag ? Decks::CompleteIn(CardList) : Decks::Combos();
        combocard.Fill(combos, [this](ComboCardItem& item, const CardComboConfigRow* row, int) {
            item.Icon->SetSprite(row->IconSpritePath);
            item.SetClick([this, row] {
                chosen = chosen == row ? nullptr : row;
                LightCombo();
            });
            UIUtils::SetTipsBtn(*item.Root()->GetComponent<Widget>(), [row] {
                return UIUtils::Tip{row->Translate(row->Name_TxLocalize),
                                    row->Translate(row->Introduction_TxLocalize)};
            });
        });
        LightCombo();
    }

    bool IsInCombo(const std::string& id) const {
        return chosen && std::ranges::count(chosen->CardConfig, Decks::CountedAs(id)) > 0;
    }

    void LightCombo() {
        for (int i = 0; i < combocard.Count(); i++)
            combocard[i].Light->SetActive(combos[static_cast<size_t>(i)] == chosen);
        for (int i = 0; i < card.Count(); i++)
            card[i].light->SetActive(IsInCombo(CardList[static_cast<size_t>(i)]));
    }

    // --- Dragging

    void OnBeginDrag(const std::string& id) {
        if (!dragged.empty()) return;  // one at a time
        dragged = id;
        chosen = nullptr;
        LightCombo();
        carried->SetNewCardPackage(id);
        carried->SetActive(true);
    }
    void OnDrag(const std::string& id, Vector2 place) {
        if (dragged != id) return;
        Utils::SetUIWorldPos(*carried.Get(), place);
        ShowCards(MovedTo(place));
    }
    void OnEndDrag(const std::string& id, Vector2 place) {
        if (dragged != id) return;
        CardList = MovedTo(place);
        CancelDrag();
    }
    void CancelDrag() {
        StopDragging();
        ShowCards(CardList);
    }
    void StopDragging() {
        dragged.clear();
        carried->SetActive(false);
    }

    // The order with the dragged card in the slot at this place, or the old order if there is no slot.
    Decks::Cards MovedTo(Vector2 place) {
        Decks::Cards cards = CardList;
        for (int slot = 0; slot < card.Count(); slot++) {
            const Rect box = Utils::GetUIWorldRect(*card[slot].Root()->GetComponent<Widget>());
            if (place.x < box.x || place.x >= box.x + box.width || place.y < box.y ||
                place.y >= box.y + box.height)
                continue;
            std::erase(cards, dragged);
            cards.insert(cards.begin() + slot, dragged);
            break;
        }
        return cards;
    }

    void OnClickSaveBtn() {
        auto* editor = UIPanelManager::GetPanel<NewCardPackageEditorSubPanel>();
        if (editor && editor->IsShow()) {
            editor->SetOrder(CardList);
            Toast("SaveSuccess");
        }
        Hide();
    }

    Decks::Cards CardList;
    bool IsNeedDrag = true;
    Decks::Combos combos;
    const CardComboConfigRow* chosen = nullptr;
    std::string dragged;
};

const auto registered = PanelClass<NewCardPackageEditorSortNotification>().Sample(
    Decks::Cards{"Fire_FlameFusionCard"}, "", "", true);

}  // namespace

}  // namespace vobrk
