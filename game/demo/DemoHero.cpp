#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/view/Input.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/demo/DemoThings.h"

namespace vobrk {

namespace {

template <class T>
T* Nearest(Vector2 to) {
    T* nearest = nullptr;
    float best = 0;
    for (T* one : World::FindComponents<T>()) {
        Vector2 way = one->Owner()->Position() - to;
        float distance = way.x * way.x + way.y * way.y;
        if (nearest && distance >= best) continue;
        nearest = one;
        best = distance;
    }
    return nearest;
}

}  // namespace

// Goes where keys or a finger send it. Left alone for a while it plays by itself:
// hunts what is there, gathers the coins and leaves through the gate.
class DemoHero : public DemoFigure {
protected:
    void Start() override { Say("出发！"); }

private:
    void Update() override {
        Vector2 way = Wish();
        if (way == Vector2() && World::Time().time > playsAloneAt) way = OwnWish();
        Walk(way);
        GatherAndLeave();
    }

    Vector2 Wish() {
        auto held = [](int letter, int arrow) { return Input::IsHeld(letter) || Input::IsHeld(arrow); };
        Vector2 way{static_cast<float>(held('d', Key::Right) - held('a', Key::Left)),
                    static_cast<float>(held('w', Key::Up) - held('s', Key::Down))};
        Camera* camera = Camera::Main();
        if (!Input::Touches().empty() && camera) {
            Affine toScene = camera->ToScreen(Stage::TheScreen().Size()).Inverse();
            way = toScene * Input::Touches().back().place - Owner()->Position();
            if (std::hypot(way.x, way.y) < 0.2f) way = {};
        }
        bool strikes = Input::IsPressed(Key::Space);
        if (strikes) Strike();
        if (way != Vector2() || strikes) playsAloneAt = World::Time().time + 5;
        return way;
    }

    Vector2 OwnWish() {
        Vector2 place = Owner()->Position();
        auto* monster = Nearest<DemoMonster>(place);
        if (auto* coins = Nearest<DemoCoins>(place)) return coins->Owner()->Position() - place;
        if (!monster) {
            auto* gate = Nearest<DemoGate>(place);
            return gate ? gate->Owner()->Position() - place : Vector2();
        }
        Vector2 way = monster->Owner()->Position() - place;
        if (std::hypot(way.x, way.y) > 1.2f) return way;
        Strike();
        return {};
    }

    void Strike() {
        if (IsBusy()) return;
        Show(DemoState::Skill0, 0.45);
        PlaySound("SwordSwing.wav");
        Vector2 place = Owner()->Position();
        for (DemoMonster* monster : World::FindComponents<DemoMonster>()) {
            Vector2 way = monster->Owner()->Position() - place;
            if (std::hypot(way.x, way.y) < 1.6f) monster->Hit(place);
        }
    }

    void GatherAndLeave() {
        auto isNear = [&](const Component& thing) {
            Vector2 way = thing.Owner()->Position() - Owner()->Position();
            return std::hypot(way.x, way.y) < 0.6f;
        };
        if (auto* coins = Nearest<DemoCoins>(Owner()->Position()); coins && isNear(*coins)) {
            World::DestroyNow(coins->Owner());
            PlaySound("Coins.ogg");
            Say("<color=#FFD040>+10 金币</color>");
        }
        auto* gate = Nearest<DemoGate>(Owner()->Position());
        if (gate && isNear(*gate) && !SceneLoader::IsLoading()) SceneLoader::Load(gate->scene);
    }

    double playsAloneAt = World::Time().time + 1;
};

namespace {
const Kinds<Component>::Of<DemoHero> registered;
}

}  // namespace vobrk
