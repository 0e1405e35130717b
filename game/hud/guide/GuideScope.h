#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/ui/Widget.h"

namespace vobrk {

// What a lesson changes around it. All of it is as before as soon as the lesson is over: done, skipped,
// thrown, or its scene gone. Parts of it may put back what they have changed before that.
class GuideScope {
public:
    ~GuideScope() { Restore(); }

    void Halt(bool isHalted = true);  // what lives in the scene; only where the player is alone
    void Conceal(Widget& control);    // neither seen nor touched, whatever its own panel does with it
    static void Reveal(Widget& control);
    void Look(SceneObject& target, float size);  // the camera, with half the height that it sees
    // Anything else: `undo` runs at the end. Only the first one of a name counts.
    void Remember(const std::string& name, std::function<void()> undo) {
        parts.back().try_emplace(name, std::move(undo));
    }

    void BeginPart() { parts.emplace_back(); }
    void EndPart();
    void Restore();

private:
    using Undos = std::map<std::string, std::function<void()>>;
    std::vector<Undos> parts{1};  // the first is the lesson itself
};

}  // namespace vobrk
