#include "engine/view/Input.h"
#include "engine/world/SerializeData.h"
#include "game/core/SerializeDataKey.h"
#include "game/hud/HaltRun.h"

namespace vobrk {

namespace {

// Who plays alone isn't killed while another window has the keyboard; but a hero who plays by itself goes on.
class HaltWhileAway : public Component {
    void Update() override {
        const bool isAway = Input::IsAway() && SceneSerializeData::Value(SerializeDataKey::AIAutoKey).empty();
        if (isAway) HaltRun();
        if (std::exchange(wasAway, isAway) && !isAway) LetRunGoOn();
    }
    int UpdateOrder() const override { return -1; }  // before panels that halt the run themselves

    bool wasAway = false;
};
const Kinds<Component>::Of<HaltWhileAway> registered;

}  // namespace

}  // namespace vobrk
