#pragma once
#include <span>

#include "engine/base/Routine.h"
#include "game/config/UnlockItem.h"
#include "game/hud/guide/GuideNotification.h"

namespace vobrk {

// Shows what a new rank brings: its box, then a lesson about each thing that it opens, then what is asked or
// offered at that time. The account is up to date already.
void CelebrateRank(GuideNotification& guide, const S2C_LevelUpHunter& reply);

// A lesson about something that a rank opens. It begins in the town's menu, behind the click mask, and the
// town stands still. Things without one are only open.
class RankGuide {
public:
    using Play = Routine (*)(GuideNotification& guide);

    RankGuide(UnlockItem item, Play play);
    static Play Find(UnlockItem item);
};

Routine OpenTownMenu(GuideNotification& guide);  // if the player walks; then it is in front

// Points at an entry of a list in the town's menu, which leads to what is new. The list closes when the
// lesson ends.
enum class MenuList { Looks, Preparation };
Routine PointAtEntry(GuideNotification& guide, std::string_view head, MenuList list, int entry,
                     std::vector<std::string> texts);

// One step of a lesson through a panel.
struct GuideStep {
    enum Kind {
        Look,   // all is dark but for it
        Point,  // and a finger shows where
        Mark,   // nothing is dark, a ring lies around it
        Listen  // nothing but words
    };
    Kind kind;
    const char* text;          // a term
    const char* element = "";  // of the panel; none there: this step is left out
    int index = 0;             // among those of this name
    bool isPressed = false;    // after the tap
    int report = 0;            // an event for the log when it is done,
    const char* value = "";    // with this
};
// `steps` must outlive the lesson.
Routine Walk(GuideNotification& guide, std::string panel, std::span<const GuideStep> steps);

}  // namespace vobrk
