// A new day may begin while the player is in the town. The login that comes with it doesn't contain
// everything, so this asks for the rest.
#include "game/account/answers/Answers.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/FirstRanks.h"
#include "game/config/TaskLists.h"
#include "game/core/SceneName.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/TaskMessages.h"

namespace vobrk::Answers {

namespace {

void AskForTheRest(const UserDataManager& user) {
    C2S_ShopList gift;
    gift.outsideShopConfig = "MagicShop";
    Send(gift);
    if (user.hunterLevel >= FirstRanks::eggs) Send(C2S_Smashegg());
    C2S_OpenTaskView points;
    points.taskType = TaskLists::bounties;
    Send(points);
}

void HearDay() {
    OnSuccess<S2C_Login>([](auto& user, auto&) {
        if (SceneName::IsLobby()) AskForTheRest(user);
        const bool isGathering = QuillonNetwork::inRoom() && SceneName::IsRoomScene();
        if (isGathering) TutorialMenuMgr::SyncMyDataToRoom();  // runs count for the new day's tasks
    });
}

const Hearer registered(&HearDay);

}  // namespace

}  // namespace vobrk::Answers
