#pragma once
#include <string>

#include "game/online/Hashtable.h"

namespace vobrk {

// Someone in the room.
class QuillonPlayer {
public:
    QuillonPlayer(int actorID, bool isLocal) : IsLocal(isLocal), actorID(actorID) {}

    std::string UserId;  // the account; empty until the server has told it
    bool IsLocal;
    bool IsInactive = false;  // has left but may come back
    Hashtable CustomProperties;

    int ID() const;  // the number in the room; alone in a run everybody is number 1
    void SetID(int id) { actorID = id; }
    bool IsMasterClient() const;

    const std::string& NickName() const { return nameField; }
    void SetNickName(const std::string& name);  // only the local player's; the room is told
    void TakeNickName(std::string name) { nameField = std::move(name); }  // as the server tells it

private:
    int actorID;
    std::string nameField;
};

}  // namespace vobrk
