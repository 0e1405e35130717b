#pragma once

namespace vobrk {

// On an entity that picks things up, talks to people and revives others.
class IPickUpController {
public:
    virtual ~IPickUpController() = default;
    virtual void UpdateBeforeInputController() = 0;  // looks for what is in reach
    virtual bool PickUp() = 0;                       // takes it; false when there is nothing
    virtual void OnButton() = 0;                     // the button is held
    virtual void OnButtonUp() = 0;
    virtual void Stop() = 0;                // lets go of whom it is reviving
    virtual void TriggerChangeScene() = 0;  // goes through the gate that is in reach, if there is one
    bool isPickUpTrigger = false;           // a boss or NPC that sets off triggers
    bool isWeaponClick = false;             // nothing was taken: the button is for the weapons
};

}  // namespace vobrk
