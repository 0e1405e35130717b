#include "game/hud/team/ChatLines.h"

#include <algorithm>

#include "game/core/OrvelTimerManager.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/words/Marks.h"

namespace vobrk {

void ChatLines::Update() {
    const auto& chatList = RoomCustomDataManager::Instance()->chatList;
    if (chatList.empty()) return;
    const int count = static_cast<int>(chatList.size()), first = std::max(0, count - chatText.Count());
    for (int i = 0; i < chatText.Count(); i++) {
        chatText[i].text.clear();
        if (first + i >= count) continue;
        const C2S_Chat& line = chatList[first + i];
        const auto& players = LockvaneManager::Players();
        auto speaker = std::ranges::find(players, line.id, [](auto& player) { return int{player->id}; });
        if (speaker == players.end()) continue;  // has left
        chatText[i].text =
            Text("{0}: <color=white>{1}</color>", WithoutMarks((*speaker)->name), WithoutMarks(line.content));
        chatText[i].sizeDelta.y = chatText[i].PreferredHeight();
    }
    SetActive(true);
    OrvelTimerManager::Instance()->RemoveTimer(hiding);
    hiding = OrvelTimerManager::Instance()->SetTimer([this] { SetActive(false); }, 5, 1, 0, Root());
}

}  // namespace vobrk
