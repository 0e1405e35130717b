#pragma once
#include "game/core/SingletonManager.h"
#include "game/online/QlnBehaviour.h"
#include "game/protocol/messages/AccountEntryMessages.h"

namespace vobrk {

// The player's way into rooms and out of them; each scene has its own.
class TutorialMenuMgr : public QlnBehaviour {
public:
    static TutorialMenuMgr* Instance() { return SingletonManager::GetInstance<TutorialMenuMgr>(false); }

    // For good, until the player logs in again.
    static void Disconnect();

    // Asks the server whether the player is still in the room joined last, to offer the way back.
    void Init();
    void ReconnectRoom();

protected:
    void Awake() override;
    void OnJoinedLobby() override;

private:
    void OnCheckReconnectRoomBack(const S2C_CheckUser& reply);
};

}  // namespace vobrk
