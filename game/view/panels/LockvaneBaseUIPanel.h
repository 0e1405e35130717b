#pragma once
#include <map>
#include <string>

#include "game/lockstep/MyLockvaneManager.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// A choice for which all players wait, such as the next stage of the map or what makes the run harder. Each
// player's choice is sent in the input record, so that all clients hear it in the same tick. To choose
// something, call IInput::SetUIOtherMessage with a text that contains no "_".
//     MyLockvaneManager::SetLockvaneUISelect(panel);   // from here on the simulation stands still
class LockvaneBaseUIPanel : public BaseUIPanel, public ILockvaneUISelect {
public:
    void LockvaneAwake() override;
    void OnStepUpdate(const std::vector<const InputData*>& inputs) override;
    void OnSyncedInput() override;

    // Ends the choice and lets the simulation go on. Returns false if it had ended already.
    virtual bool LockvaneEnd();

protected:
    virtual void HidePanel() = 0;
    // These hear what somebody has chosen. The master's choice calls both. The master is the first player who
    // hasn't left.
    virtual void OnMasterClientUIMessage(int /*type*/, const std::string& /*msg*/) {}
    virtual void OnClientUIMessage(int /*playerId*/, int /*type*/, const std::string& /*msg*/) {}

    void OnDestroy() override;

private:
    void Hear(const InputData& record, const std::string& text, bool isMasterClient);

    bool isPending = false;
    int awakeUISelectTick = 0;         // earlier choices don't count
    std::map<int, int> uiSelectTicks;  // when each player last chose
};

class LockvaneUISelectUtil {
public:
    static bool IsMasterClient();  // true if the local player decides for all
};

}  // namespace vobrk
