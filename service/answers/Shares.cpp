// What players get for sharing pictures with their friends, and things that they own only for a while.
#include "game/config/MoneyType.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Goods.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

// Each kind of picture is rewarded once.
void TakeShare(S2C_Login& profile, int kind) {
    enum { Memoirs = 1, Run, DreamDrama };
    if (kind < Memoirs || kind > DreamDrama) throw Refused{ApiMessage::WrongRequest};
    if (kind == Memoirs) {
        if (std::exchange(profile.anniversaryInfoData.isGetMemoirsShareReward, true))
            throw Refused{ApiMessage::WrongRequest};
        return;
    }
    profile.isGetSharedRewardArray.resize(2);
    if (std::exchange(profile.isGetSharedRewardArray[static_cast<size_t>(kind - Run)], 1) == 1)
        throw Refused{ApiMessage::WrongRequest};
}

void OnMemoirsShareReward(Service& service, Session& session, const C2S_MemoirsShareReward& request) {
    constexpr int diamonds = static_cast<int>(MoneyType::Diamond), reward = 20;
    S2C_MemoirsShareReward reply;
    reply.rtCode = service.Step([&] {
        service.profiles.Change(session.uid, [&](S2C_Login& profile) { TakeShare(profile, request.type); });
        Goods::Give(service, session.uid, diamonds, "", reward);
    });
    if (reply.rtCode == ApiMessage::Success) Goods::Add(reply.itemData, diamonds, "", reward);
    Tell(session, reply);
}

void OnRequestLimitedInfoData(Service& service, Session& session, const C2S_RequestLimitedInfoData&) {
    S2C_RefreshLimitedInfoData reply;
    reply.limitedInfoData = service.profiles.Of(session.uid).limitedInfoData;
    std::erase_if(reply.limitedInfoData,
                  [&](const S2C_LimitedInfoData& good) { return good.limitedTime <= service.Now() / 1000; });
    Tell(session, reply);
}

const MessageHandler memoirsShareReward(&OnMemoirsShareReward),
    requestLimitedInfoData(&OnRequestLimitedInfoData);

}  // namespace

}  // namespace vobrk
