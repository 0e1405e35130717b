#pragma once

namespace vobrk {

// On an entity that picks things up, talks to people and revives others, or at least sets triggers off.
class IPickUpController {
public:
    virtual ~IPickUpController() = default;
    virtual void UpdateBeforeInputController() {}  // looks for what is in reach
    virtual bool PickUp() { return false; }        // takes it; false when there is nothing
    virtual void OnButton() {}                     // the button is held
    virtual void OnButtonUp() {}
    virtual void Stop() {}                // stops reviving somebody
    virtual void TriggerChangeScene() {}  // goes through the gate that is in reach, if there is one
    bool isPickUpTrigger = false;         // a boss or a person of the level that sets off triggers
    bool isWeaponClick = false;           // nothing was taken: the button is for the weapons
};

}  // namespace vobrk
