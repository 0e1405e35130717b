#pragma once
#include <stdexcept>
#include <string>

namespace vobrk {

// What only the simulation's own code may do asks here first: done by a frame, a panel or an effect, it would
// part the clients, and nobody would see where. The players' program doesn't look: a battle goes on.
class InTick {
public:
    // While one lives, the code that runs is the simulation's.
    InTick() { isIn = true; }
    ~InTick() { isIn = before; }
    InTick(const InTick&) = delete;

    static void Require(const char* what) {
        if (isGuarded && !isIn && isChecked) throw std::logic_error(std::string(what) + " outside a tick");
    }
    inline static bool isChecked = true;

    // Set while a simulation stands. Without one nobody can be parted.
    inline static bool isGuarded = false;

private:
    inline static bool isIn = false;
    bool before = isIn;
};

}  // namespace vobrk
