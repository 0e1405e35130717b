#include "game/battle/control/InputManager.h"

#include "engine/base/Kept.h"

namespace vobrk {

namespace {
Kept<std::unique_ptr<IInput>> device{Lifetime::Process};
}

IInput* InputManager::Instance() {
    if (!*device) *device = std::make_unique<IInput>();
    return device->get();
}

void InputManager::SetInstance(std::unique_ptr<IInput> input) { *device = std::move(input); }

void IInput::Reset() {
    moveInput = {};
    isButton = {};
    buttonIndex = {};
    SetUISelectKey(0, 0);
    SetOtherMessage(0, "");
    ResetUIOtherMessage(0, "");
    prediction = {};
    rotateAngle = 0;
    targetIndex = 0;
    isBtnNewSelcetArray = std::make_shared<Answers>();
}

void IInput::SetUISelectKey(int tick, int key) {
    uiSelectTickKey = tick;
    uiSelect = key;
}

void IInput::SetOtherMessage(int tick, const std::string& msg) {
    otherMessageTickKey = tick;
    otherMessage = msg;
}

void IInput::ResetUIOtherMessage(int tick, const std::string& msg) {
    uiOtherMessageTick = tick;
    uiOtherMessage = msg;
}

}  // namespace vobrk
