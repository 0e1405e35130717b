#pragma once
#include <memory>
#include <vector>

#include "engine/ui/Elements.h"
#include "game/ui/UIDragItem.h"
#include "game/ui/dialogs/TipsNotification.h"

namespace vobrk {

class BaseCard;
class PropertyHolder;

// A place among the cards that somebody carries in a run.
struct CardItemData {
    enum Type { Kept, Found, Unused };     // brought along, found on the way; no card can go there
    std::shared_ptr<const BaseCard> card;  // none: it is free
    bool isLock = false;                   // the card can't be thrown away
    Type type = Kept;
    bool operator==(const CardItemData&) const = default;

    // All places in order: `free` empty ones for title and achievement cards that aren't worn, then cards
    // brought along, rewards, cards found on the way, and places for more of those.
    static std::vector<CardItemData> Of(const PropertyHolder& holder, int free);
};

// Shows one place. Laid out by "^^CardPlace.prefab".
struct CardPlace : Elements {
    EL(Image, emptyImage);
    EL(Image, bgImage);
    EL(UIDragItem, iconImage);
    EL(Image, cardLevel);
    EL(Image, lockImageObj);

    // A tap on an empty place tells what belongs there.
    void Show(const CardItemData& data, TipsPosition tips);
    // A card that isn't locked can be dragged. `isAway` says whether it is thrown away where it is dropped.
    // `onEnd` follows in any case.
    void LetThrow(const PropertyHolder& holder, const CardItemData& data, std::function<void()> onBegin,
                  std::function<bool(Vector2 place)> isAway, std::function<void()> onEnd);
};

}  // namespace vobrk
