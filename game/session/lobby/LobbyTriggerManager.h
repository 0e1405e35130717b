#pragma once
#include "game/level/flow/TriggerManager.h"

namespace vobrk {

// Leads the town, where the player can become somebody else on the spot. These are for ticks.
class LobbyTriggerManager : public TriggerManager {
public:
    void RecreatePlayer();  // in place, as the account has hero and pets now

    // Behind closed eyes the player becomes the hero who stands there, and leaves the former one behind.
    // Nothing happens while that goes on, or while somebody is only tried.
    void ChangePlayer(const std::string& characterName, PropertyHolder& beholder,
                      std::function<void()> onComplete = {});
    static PropertyHolder* FindPerson(const std::string& hero);  // as one of the town's people, or none

protected:
    void ReadFields(FieldReader& reader) override;

private:
    void TakePlace(const std::string& characterName, PropertyHolder& player, PropertyHolder& beholder);

    FP CloseEyesTime = FP::Half, EyeDelayOpenTime = FP::Half, OpenEyesTime = FP::Half;
    bool isChanging = false;
};

}  // namespace vobrk
