#pragma once
#include <limits>
#include <string>
#include <vector>

#include "engine/ui/ScrollRect.h"
#include "game/ui/dialogs/TipsNotification.h"

namespace vobrk {

class IEquipmentManager;
struct CardComboConfigRow;
struct CardConfigRow;

// What cards do together, in a box: what each combo needs, and what of it is there. Laid out by
// "^^CardCombos.prefab".
//     Group<CardTipsPanel> cardComboObj{*this, "cardComboObj"};
struct CardTipsPanel : Elements {
    struct GridItem : Elements {
        EL(Image, typeImage);
        EL(Label, nameText);
    };
    struct CardComboItem : Elements {
        EL(Label, nameText);
        EL(Label, contentText);
        Rows<GridItem> gridItem{*this, "gridItem"};
        EL(Image, lineImageRect);
    };
    EL(ScrollRect, cardScrollRect);
    Rows<CardComboItem> comboItem{*this, "comboItem"};

    // All that a card is part of, for the local player; none: the box is hidden. `addCardRow`, if any, is
    // counted as theirs already.
    void Show(const CardConfigRow& row, const CardConfigRow* addCardRow);
    void Show(const CardComboConfigRow& row, const CardConfigRow* addCardRow, const IEquipmentManager& pack);

    // How much of a combo is there.
    static constexpr int Owned = std::numeric_limits<int>::max();
    static constexpr int Complete = Owned - 1;  // with the added card
    static int Suitability(const CardComboConfigRow& row, const CardConfigRow* addCardRow,
                           const IEquipmentManager& pack);

private:
    void ShowAll(std::vector<const CardComboConfigRow*> combos, const CardConfigRow* addCardRow,
                 const IEquipmentManager& pack);
};

// The same beside what was tapped: a card with its text, or one combo. A touch elsewhere closes it.
class CardTipsNotification : public TipsNotification {
public:
    static void ShowCard(Widget& target, const CardConfigRow& row, TipsPosition position, TipsAlign align);
    static void ShowCombo(Widget& target, const CardComboConfigRow& row, const CardConfigRow* addCardRow,
                          const IEquipmentManager& pack, TipsPosition position, TipsAlign align);

    Group<CardTipsPanel> cardComboObj{*this, "cardComboObj"};

protected:
    void CreateRectArray() override { rectArray.resize(2); }
    void OnInAnimationsStart() override;
    void Update() override;

private:
    static CardTipsNotification* Panel();
    void ShowBeside(Widget& target, const std::string& title, const std::string& text, TipsPosition position,
                    TipsAlign align);
};

}  // namespace vobrk
