#pragma once
#include <functional>
#include <string>

#include "engine/ui/Elements.h"
#include "game/ui/UIDragItem.h"

namespace vobrk {

// A place in a pack or box. Its thing may still have to be searched for.
struct LootSlot : Elements {
    EL(Image, rarityImage);
    EL(UIDragItem, icon);
    EL(Label, nameText);
    EL(Label, countText);
    EL(Image, searchImage);
    EL(Image, magnifier);
    EL(Image, Lock);

    // What a press and a drop do. A drag is no press.
    struct Moves {
        std::function<void()> press;
        std::function<void(Vector2 finger)> drop;
    };
    void Show(int itemType, const std::string& config, const std::string& count, const Moves& moves);
    void Empty();
    void Cover(bool isSearched);  // that is looked at now

private:
    void ShowOnly(std::initializer_list<const Widget*> parts);
    std::string shown;  // its key
};

}  // namespace vobrk
