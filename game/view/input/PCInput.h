#pragma once
#include <algorithm>
#include <string_view>

#include "engine/base/Kept.h"
#include "engine/base/Vector2.h"
#include "game/battle/control/IInput.h"

namespace vobrk {

// Keyboard and mouse, and what they press on the screen.
class PCInput : public IInput {
public:
    // Makes the device that this machine has, for the whole run.
    static void Init(bool isTouchScreen);
    static bool IsTouchScreen();

    // In a fight with the mouse, or a moment ago: it means foes, also those behind what it could press.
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
    // A button as it is now, here or on the screen. One that offers an answer does nothing else.
    void SetButton(ButtonName button, bool isHeld, int answer = NoAnswer);

private:
    bool IsMouseDown(int button);
    bool IsAnswerPressed(int answer);

    std::array<bool, ButtonCount> wasHeld{};
    std::array<bool, std::tuple_size_v<Answers>> wasAnswerHeld{};
    bool isMouseTaken = false;  // its press was meant for something on the screen
    bool wantsButton = false;   // the left one was pressed on a button and is still there
    double shootsUntil = 0;     // of World::Time().unscaledTime
    int AutoButton15 = 0;       // frames in which it is pressed once more
};

// The controls on a touch screen, by their names. Whoever shows them says here what the fingers do.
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
