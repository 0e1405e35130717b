#pragma once
#include "game/core/SingletonManager.h"
#include "game/online/QlnBehaviour.h"

namespace vobrk {

// Brings a player who has entered the game back when the connection is lost: to the lobby, or into the
// room. The first try comes at once, each later one after a short pause.
class ReconnectManager : public QlnBehaviour {
public:
    static ReconnectManager* Instance() { return SingletonManager::GetInstance<ReconnectManager>(true); }

    void Init() { SetNeedReconnect(true); }  // the player enters the game
    void SetNeedReconnect(bool isNeeded);
    static void CloseNotification();  // the notice that the game is reconnecting

protected:
    void Update() override;
    void OnDisconnectedFromQuillon() override;
    void OnJoinedLobby() override;
    void OnJoinedRoom() override;
    void OnQuillonJoinRoomFailed(int16_t returnCode, const std::string& message) override;

private:
    void Tell();
    void MissServers();
    void Finish();
    void GoBackToUIMain();
    static void ShowNotification();

    bool isNeedReconnect = false;
    bool isReconnect = false;  // is under way
    bool isUntold = false;     // the player hasn't noticed anything so far
    double pause = 0;          // seconds before the next try
    double nextTryAt = -1;     // on World's unscaled clock; -1: none waits
};

}  // namespace vobrk
