// What the town reports about its player, and what it asks for when it opens.
#include <algorithm>

#include "engine/base/Log.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "service/Goods.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

void Keep(Service& service, const Session& session, const std::function<void(S2C_Login&)>& change) {
    service.Step([&] { service.profiles.Change(session.uid, change); });
}

void OnShowUnlockItem(Service& service, Session& session, const C2S_ShowUnlockItem& shown) {
    Keep(service, session, [&](S2C_Login& profile) {
        std::erase_if(profile.newUnlockItem,
                      [&](int item) { return std::ranges::count(shown.itemData, item) > 0; });
    });
}

void OnChangeLobbyUISetting(Service& service, Session& session, const C2S_ChangeLobbyUISetting& request) {
    S2C_ChangeLobbyUISetting reply;
    reply.type = request.curType == 1 ? 0 : 1;
    reply.rtCode = service.Step([&] {
        service.profiles.Change(session.uid,
                                [&](S2C_Login& profile) { profile.lobbyUISettingType = reply.type; });
    });
    Tell(session, reply);
}

void OnRefreshPlayerData(Service& service, Session& session, const C2S_RefreshPlayerData& request) {
    if (std::ssize(request.type) > Accounts::mostKinds)
        return Log::Warning("{0} asks for more than anybody owns", session.uid);
    if (!request.type.empty()) return Goods::TellBalances(service, session, request.type);
    std::vector<int> all{0, 1, 2, 3, 4};
    for (auto& [material, amount] : service.accounts.Balances(session.uid)) {
        if (material > all[4]) all.push_back(material);
    }
    Goods::TellBalances(service, session, all);
}

const MessageHandler showUnlockItem(&OnShowUnlockItem), changeLobbyUISetting(&OnChangeLobbyUISetting),
    refreshPlayerData(&OnRefreshPlayerData);

}  // namespace

}  // namespace vobrk
