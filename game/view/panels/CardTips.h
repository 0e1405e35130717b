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

// A box with the combos of a card: what each combo needs, and which of it the player has. The layout is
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

    // Shows all combos of a card for the local player, and hides the box if there are none. If there is an
    // `addCardRow`, it counts as a card that the player has.
    void Show(const CardConfigRow& row, const CardConfigRow* addCardRow);
    void Show(const CardComboConfigRow& row, const CardConfigRow* addCardRow, const IEquipmentManager& pack);

    // How much of a combo the player has.
    static constexpr int Owned = std::numeric_limits<int>::max();
    static constexpr int Complete = Owned - 1;  // with the added card
    static int Suitability(const CardComboConfigRow& row, const CardConfigRow* addCardRow,
                           const IEquipmentManager& pack);

private:
    void ShowAll(std::vector<const CardComboConfigRow*> combos, const CardConfigRow* addCardRow,
                 const IEquipmentManager& pack);
};

// Shows the same box beside the thing that was tapped: for a card with its text, or for one combo. A touch
// elsewhere closes it.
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
