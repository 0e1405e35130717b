#include "game/hud/loot/LootSlot.h"

#include "game/view/panels/GameItems.h"

namespace vobrk {

void LootSlot::Show(int itemType, const std::string& config, const std::string& count, const Moves& moves) {
    Empty();
    for (Widget* part : {static_cast<Widget*>(rarityImage.Get()), static_cast<Widget*>(icon.Get()),
                         static_cast<Widget*>(nameText.Get())})
        part->SetActive(true);
    UIUtils::SetGameUIItem(itemType, config,
                           {.btn = Root()->GetComponent<Widget>(),
                            .itemImage = icon.Get(),
                            .rarityImage = rarityImage.Get(),
                            .nameText = nameText.Get()});
    countText->text = count;
    UIDragItem::Drag drag;
    drag.end = moves.drop;
    icon->SetDrag(drag);
    SetClick(moves.press);
}

void LootSlot::Empty() {
    for (Widget* part : {static_cast<Widget*>(rarityImage.Get()), static_cast<Widget*>(icon.Get()),
                         static_cast<Widget*>(nameText.Get()), static_cast<Widget*>(searchImage.Get()),
                         static_cast<Widget*>(magnifier.Get()), static_cast<Widget*>(Lock.Get())})
        part->SetActive(false);
    countText->text.clear();
    Widget& slot = *Root()->GetComponent<Widget>();
    for (Listeners* all : {&slot.onDown, &slot.onUp, &slot.onExit, &slot.onClick}) all->Clear();
}

void LootSlot::Cover(bool isSearched) {
    Empty();
    searchImage->SetActive(true);
    magnifier->SetActive(isSearched);
}

}  // namespace vobrk
