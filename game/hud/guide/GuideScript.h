#pragma once
#include <vector>

#include "engine/base/Routine.h"

namespace vobrk {

class GuideNotification;

// A lesson that is asked for by a code. Each has a file of its own:
//     Routine StarCoroutine(GuideNotification& guide, std::vector<int>) {
//         guide.heightLightObjList = {chest};
//         co_await guide.ShowHeightLightCoroutine(0, "星星宝箱中获得的星星可以升级角色哦");
//     }
//     const GuideScript star(GuideScript::StarTreasure, &StarCoroutine);
// It may end anywhere, and be ended at any time: what it changes goes through guide.scope, which puts it
// back.
class GuideScript {
public:
    enum Code {
        SecondHunterLevel = -5,
        FirstRoom = -4,
        StarTreasure = -2,
        OfScene = -1,       // several scripts, of which each knows its scene
        UnlockedItems = 0,  // any other code is an UnlockItem, and more of them may follow
    };
    using Play = Routine (*)(GuideNotification& guide, std::vector<int> typeArray);

    GuideScript(Code code, Play play, bool (*isHere)() = nullptr);

    // False if the players of this process know the game already, as in most tests.
    static inline bool isTeaching = true;

    static Play Find(const std::vector<int>& typeArray);  // none: there is no such lesson

private:
    Code code;
    Play play;
    bool (*isHere)();
};

}  // namespace vobrk
