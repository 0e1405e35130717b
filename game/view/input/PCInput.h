#pragma once
#include <algorithm>
#include <string_view>

#include "engine/base/Kept.h"
#include "engine/base/Vector2.h"
#include "game/battle/control/IInput.h"

namespace vobrk {

// Input from keyboard and mouse, and from the buttons on the screen.
class PCInput : public IInput {
public:
    // Makes the input device for this machine, once for the whole program.
    static void Init(bool isTouchScreen);
    static bool IsTouchScreen();

    // Whether the player shoots with the mouse, or did so a moment ago. Then the mouse means foes, even
    // behind buttons that it could press.
    static bool IsShooting();

    void Update() override;
    bool IsClickScreen() const override;
    LvVector2 MousePosition() const override;
    bool IsPointing() const override;
    LvVector2 Direction1(const LvTransform2D& transform) const override;
    bool IsLockWeapon() const override;
    void SetLockWeapon(bool isLock) override;

protected:
    static constexpr int NoAnswer = -1;
    // Sets a button that is held here or on the screen. While it offers an answer it does nothing else.
    void SetButton(ButtonName button, bool isHeld, int answer = NoAnswer);

private:
    bool IsMouseDown(int button);
    bool IsAnswerPressed(int answer);

    std::array<bool, ButtonCount> wasHeld{};
    std::array<bool, std::tuple_size_v<Answers>> wasAnswerHeld{};
    bool isMouseTaken = false;  // it was pressed on something on the screen, which gets the click
    bool wantsButton = false;   // the left mouse button was pressed on a button and is still over it
    double shootsUntil = 0;     // of World::Time().unscaledTime
    int AutoButton15 = 0;       // frames in which it is pressed again
};

// The controls on a touch screen, by their names. The panel that shows them enters here what the fingers do.
struct TouchControls {
    Vector2 stick;
    std::vector<std::string> held;
    bool IsHeld(std::string_view name) const {
        return std::find(held.begin(), held.end(), name) != held.end();
    }
    void Hold(const std::string& name, bool isHeld) {
        std::erase(held, name);
        if (isHeld) held.push_back(name);
    }
};
inline Kept<TouchControls> touchControls{Lifetime::Scene};

class MoblieInput : public PCInput {
public:
    void Update() override;
    bool IsPointing() const override { return false; }
};

}  // namespace vobrk
