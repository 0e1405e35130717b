#pragma once
#include <string>

namespace vobrk {

// A run for trying things out: one hero, straight into a room, without account, lobby or server.
struct LoneRun {
    std::string room;  // or a long map
    std::string hero = "BloodMage";
    bool isAuto = false;  // plays by itself

    void Begin() const;
};

}  // namespace vobrk
