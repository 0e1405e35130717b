#include <cmath>
#include <numbers>
#include <random>

#include "engine/base/Kinds.h"
#include "engine/ui/Widget.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

// Trembles around where it stands for as long as it is there.
class UIShake : public Component {
protected:
    void ReadFields(FieldReader& reader) override { reader.Read("strengh", strengh); }
    void Start() override { basePos = GetComponent<Widget>()->anchoredPosition; }

    void Update() override {
        std::uniform_real_distribution<float> share(0, 1);
        const float angle = share(random) * 2 * std::numbers::pi_v<float>;
        const float distance = std::sqrt(share(random)) * strengh;  // even over the circle
        GetComponent<Widget>()->anchoredPosition =
            basePos + Vector2{std::cos(angle), std::sin(angle)} * distance;
    }

private:
    float strengh = 10;
    Vector2 basePos;
    std::minstd_rand random;
};
const Kinds<Component>::Of<UIShake> registered;

}  // namespace

}  // namespace vobrk
