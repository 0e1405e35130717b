#include "game/view/input/PCInput.h"

#include <stdexcept>

#include "engine/view/Input.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/Stage.h"
#include "game/account/UserDataManager.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/Neighbours.h"

namespace vobrk {

namespace {

constexpr int LeftMouse = 1, RightMouse = 3;
constexpr int AutoResendButton15Tick = 10;

LvVector2 ToSimulation(Vector2 place) { return {FP::FromFloat(place.x), FP::FromFloat(place.y)}; }

LvVector2 DirectionOf(Vector2 stick) { return ToSimulation(stick).normalized(); }

float Axis(int less, int lessToo, int more, int moreToo) {
    return static_cast<float>((Input::IsHeld(more) || Input::IsHeld(moreToo)) -
                              (Input::IsHeld(less) || Input::IsHeld(lessToo)));
}

// One that came and went between two frames counts as held in this one.
bool IsDown(int key) { return Input::IsHeld(key) || Input::IsPressed(key); }
bool IsMouseDown(int button) { return Input::IsMouseHeld(button) || Input::IsMousePressed(button); }

}  // namespace

void PCInput::Init(bool isTouchScreen) {
    if (isTouchScreen) {
        InputManager::SetInstance(std::make_unique<MoblieInput>());
    } else {
        InputManager::SetInstance(std::make_unique<PCInput>());
    }
    neighbours->updateInputDevice = [] { InputManager::Instance()->Update(); };
}

void PCInput::Update() {
    moveInput = DirectionOf({Axis('a', Key::Left, 'd', Key::Right), Axis('s', Key::Down, 'w', Key::Up)});
    using enum ButtonName;
    SetButton(Button4, IsDown('2'));
    SetButton(Button8, IsDown('3'));
    SetButton(Button9, IsDown('4'));
    SetButton(Button10, IsDown('5'));
    SetButton(Button11, IsDown('6'));
    SetButton(Button12, IsDown('7'));
    SetButton(Button13, IsDown('8'));
    SetButton(Button14, IsDown('9'));
    SetButton(Button5, IsDown('e'));
    SetButton(Button6, IsDown('r'));
    SetButton(Button7, IsMouseDown(RightMouse), 0);
    SetButton(Button3, IsDown('1'), 1);
    SetButton(Button1, IsMouseDown(LeftMouse), 2);
    SetButton(Button15, IsDown('p'));
    SetButton(Button16, IsDown('f'));
}

void PCInput::SetButton(ButtonName button, bool isHeld, int answer) {
    const bool isPressed = !std::exchange(wasHeld[static_cast<int>(button)], isHeld) && isHeld;
    const bool isPlain = answer == NoAnswer || IsNewSelect(answer, isHeld);
    isButton[static_cast<int>(button)] = isHeld && isPlain;
    if (isPressed && isPlain) PressButton(button);
    if (button != ButtonName::Button15) return;
    // It may be pressed a little before the gate is reached.
    if (isPressed) {
        if (AutoButton15 == 0) AutoButton15 = AutoResendButton15Tick;
    } else if (AutoButton15 > 0) {
        PressButton(button);
        AutoButton15--;
    }
}

bool PCInput::IsClickScreen() const { return Input::IsMousePressed(LeftMouse); }

LvVector2 PCInput::MousePosition() const {
    const Camera* camera = Camera::Main();
    if (!camera || !Stage::HasScreen()) return {};
    return ToSimulation(camera->ToScreen(Stage::TheScreen().Size()).Inverse() * Input::MousePlace());
}

LvVector2 PCInput::Direction1(const LvTransform2D& transform) const {
    return MousePosition() - transform.position();
}

bool PCInput::IsLockWeapon() const { return UserDataManager::Instance()->IsLockWeapon; }
void PCInput::SetLockWeapon(bool isLock) { UserDataManager::Instance()->IsLockWeapon = isLock; }

void MoblieInput::Update() {
    moveInput = DirectionOf(touchControls->stick);
    using enum ButtonName;
    auto set = [this](ButtonName button, std::string_view name) {
        SetButton(button, touchControls->IsHeld(name));
    };
    // While answers are offered, each has a button of its own as well.
    auto setOrAnswer = [this](ButtonName button, std::string_view name, int answer,
                              std::string_view answerName) {
        const bool isAnswer = touchControls->IsHeld(answerName) && IsOffered(answer);
        SetButton(button, touchControls->IsHeld(name) || isAnswer, answer);
    };
    set(Button4, "Button4");
    set(Button5, "Button5");
    set(Button6, "Button6");
    set(Button8, "Button8");
    set(Button9, "Button9");
    set(Button15, "Button15");
    set(Button16, "Button16");
    setOrAnswer(Button7, "Button7", 0, "NewSelectButton1");
    setOrAnswer(Button3, "Button3", 1, "NewSelectButton2");
    setOrAnswer(Button1, "Button1", 2, "NewSelectButton3");
}

LvVector2 MoblieInput::Direction1(const LvTransform2D&) const {
    throw std::logic_error("a touch screen has no pointer");
}

}  // namespace vobrk
