#pragma once
#include "engine/world/Component.h"

namespace vobrk {

// Starts everything: waits for the player's consent, brings the content up to date and hands over to the
// component "GameStart", of which it knows no more than the name.
class Driver : public Component {
public:
    Driver();

protected:
    void Start() override { StartRoutine(Boot()); }

private:
    static Routine Boot();
};

}  // namespace vobrk
