#include "engine/ui/Hand.h"

#include <cstdlib>

#include "engine/base/Routine.h"
#include "engine/base/Text.h"
#include "engine/view/Input.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"

namespace vobrk {

namespace {
constexpr int64_t finger = 1;
constexpr double frameLength = 1.0 / 60;
}  // namespace

void Hand::Frame() {
    Ui::Arrange(screenSize);
    Ui::HandleInput();
    World::Frame(frameLength);
    Input::NextFrame();
    Ui::Arrange(screenSize);
}

void Hand::Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += frameLength) Frame();
}

bool Hand::Press(const Widget& widget) {
    Ui::Arrange(screenSize);
    auto place = Ui::CenterOf(widget);
    if (!place) return false;
    const SceneObject* hit = nullptr;
    if (Widget* top = Ui::At(*place)) hit = top->Owner();
    bool isHit = false;
    for (const SceneObject* object = hit; object; object = object->Parent()) {
        Widget* above = object->GetComponent<Widget>();
        if (above && !above->interactable) return false;
        isHit = isHit || above == &widget;
    }
    if (isHit) PressAt(*place);
    return isHit;
}

void Hand::PressAt(Vector2 place) {
    Input::OnTouch(finger, TouchPhase::Began, place);
    Frame();
    Input::OnTouch(finger, TouchPhase::Ended, place);
    Frame();
}

void Hand::Drag(Vector2 from, Vector2 to) {
    Input::OnTouch(finger, TouchPhase::Began, from);
    Frame();
    for (int step = 1; step <= 5; step++) {
        Input::OnTouch(finger, TouchPhase::Moved, from + (to - from) * (step / 5.0f));
        Frame();
    }
    Input::OnTouch(finger, TouchPhase::Ended, to);
    Frame();
}

void Hand::Type(const std::string& text) {
    Input::OnText(text);
    Frame();
}

void Hand::Key(int key) {
    Input::OnKey(key, true);
    Frame();
    Input::OnKey(key, false);
}

void Hand::Look(const std::string& name) {
    const char* folder = std::getenv("VOBRK_PICTURES");
    if (!folder) return;
    Shoot(Text("{0}/{1}.png", folder, name));
    Paint({2400, 1080}).WritePng(Text("{0}/{1}-wide.png", folder, name));
    Paint({1440, 1080}).WritePng(Text("{0}/{1}-tablet.png", folder, name));
    Ui::Arrange(screenSize);
}

Picture Hand::Paint(Vector2 size) {
    auto screen = Screen::InMemory(static_cast<int>(size.x), static_cast<int>(size.y));
    SpriteBatch batch;
    Stage::DrawScene(batch, *screen);
    batch.SetView(*screen);
    Ui::Arrange(size);
    Ui::Arrange(size);  // some sizes follow from others
    Ui::Draw(batch);
    batch.Draw(*screen);
    return screen->Capture();
}

}  // namespace vobrk
