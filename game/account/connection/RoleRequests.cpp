#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/RoleMessages.h"

namespace vobrk {

namespace {

enum LoginType { Email = 1, GooglePlay = 2, Facebook = 3 };

// Always encrypted, since the request may contain a password.
void Bind(int type, const std::string& cid, const std::string& email = {}, const std::string& password = {}) {
    C2S_Assoc request;
    request.uid = QuillonNetwork::player().UserId;
    request.assocType = type;
    request.cid = cid;
    request.email = email;
    request.password = password;
    NetSystemManager::SendMessage(request, true);
}

}  // namespace

void TutorialMenuMgr::PowerUpRole(int characterIndex) {
    const UserDataManager& user = *UserDataManager::Instance();
    C2S_Powerup request;
    request.role = user.characterIndexConfigDic.at(characterIndex);
    request.power = user.roleDataArray.at(static_cast<size_t>(characterIndex)).roleLevel + 1;
    Send(request);
}

void TutorialMenuMgr::UnlockRole(int characterIndex) {
    C2S_UnlockRole request;
    request.role = UserDataManager::characterIndexConfigDic.at(characterIndex);
    Send(request);
}

void TutorialMenuMgr::BindingWithEmail(const std::string& email, const std::string& password) {
    Bind(Email, "", email, password);
}
void TutorialMenuMgr::BindingWithGooglePlay(const std::string& cid) { Bind(GooglePlay, cid); }
void TutorialMenuMgr::BindingWithFacebook(const std::string& cid) { Bind(Facebook, cid); }
void TutorialMenuMgr::BindingWithSDK(const std::string& cid, int loginType) { Bind(loginType, cid); }

}  // namespace vobrk
