#pragma once
#include "game/level/flow/TriggerManager.h"

namespace vobrk {

// Leads the town, where the player can become another hero on the spot. Call these functions in a tick.
class LobbyTriggerManager : public TriggerManager {
public:
    void RecreatePlayer();  // in place, as the account has hero and pets now

    // The screen goes dark for a moment. Then the player is the hero who stands there, and the former hero
    // stays behind. Does nothing while another change is under way, or during a preview.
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
