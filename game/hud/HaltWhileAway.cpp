#include "engine/view/Input.h"
#include "engine/world/SerializeData.h"
#include "game/battle/control/InputManager.h"
#include "game/core/SerializeDataKey.h"
#include "game/hud/HaltRun.h"

namespace vobrk {

namespace {

// Who plays alone isn't killed while another window has the keyboard; but a hero who plays by itself goes on.
class HaltWhileAway : public Component {
    void Update() override {
        const bool isAway = Input::IsAway() && SceneSerializeData::Value(SerializeDataKey::AIAutoKey).empty();
        // What was chosen before must be heard: its panel waits for that, and halts the run itself.
        if (isAway && !InputManager::IsSending()) HaltRun();
        if (std::exchange(wasAway, isAway) && !isAway) LetRunGoOn();
    }
    int UpdateOrder() const override { return -1; }  // before panels that halt the run themselves

    bool wasAway = false;
};
const Kinds<Component>::Of<HaltWhileAway> registered;

}  // namespace

}  // namespace vobrk
