#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/ui/Widget.h"
#include "game/core/ReplayRecord.h"

namespace vobrk {

// What a lesson changes around it. All of it is as before as soon as the lesson is over: done, skipped,
// thrown, or its scene gone.
class GuideScope {
public:
    ~GuideScope() { Restore(); }

    void Halt(bool isHalted = true);  // what lives in the scene, where one plays alone
    void SetReplayMode(ReplayMode mode);
    void Conceal(Widget& control);  // neither seen nor touched, whatever its own panel does with it
    static void Reveal(Widget& control);
    void Look(SceneObject& target, float size);  // the camera, with half the height that it sees
    void SetMusic(float share);                  // of the volume that the player has chosen
    // Anything else: `undo` runs at the end. Only the first one of a name counts.
    void Remember(const std::string& name, std::function<void()> undo) {
        undos.try_emplace(name, std::move(undo));
    }

    void Restore();

private:
    std::map<std::string, std::function<void()>> undos;
};

}  // namespace vobrk
