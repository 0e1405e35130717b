#include "game/demo/DemoThings.h"

#include <random>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/TextRenderer.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<DemoMonster> monster;
const Kinds<Component>::Of<DemoCoins> coins;
const Kinds<Component>::Of<DemoGate> gate;
const Kinds<Component>::Of<DemoWords> words;
const Kinds<Component>::Of<DemoSign> sign;
}  // namespace

Routine DemoMonster::Stroll() {
    std::minstd_rand random(static_cast<unsigned>(Owner()->SiblingIndex() + 1));
    std::uniform_real_distribution<float> chance(-1, 1);
    while (!IsDead()) {
        way = {};
        co_await Seconds(1.5 + chance(random));
        way.x = chance(random);
        way.y = chance(random);
        co_await Seconds(1);
    }
}

Routine DemoMonster::Vanish() {
    co_await Seconds(0.8);
    World::Instantiate("^^DemoCoins.prefab")->SetPosition(Owner()->Position());
    World::Destroy(Owner());
}

void DemoGate::ReadFields(FieldReader& reader) { reader.Read("scene", scene); }

Routine DemoWords::Rise() {
    auto* text = GetComponent<TextRenderer>();
    for (float left = 1.2f; left > 0; left -= static_cast<float>(World::Time().delta)) {
        if (text) text->color.a = std::min(1.0f, left * 2);
        Owner()->localPosition.y += static_cast<float>(World::Time().delta);
        co_await NextFrame();
    }
    World::Destroy(Owner());
}

void DemoSign::Write(const std::string& hook) {
    hooks += (hooks.empty() ? "" : " · ") + hook;
    Log::Info("{0}: {1}", Owner()->name, hook);
}

void DemoSign::LateUpdate() {
    if (auto* text = GetComponent<TextRenderer>()) text->text = Text("{0} · {1}帧", hooks, updates);
}

}  // namespace vobrk
