// Boxes that players own. When they open one, they choose what they want from it.
#include <algorithm>
#include <numeric>

#include "game/config/ChosenBoxes.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Goods.h"
#include "service/MessageHandler.h"
#include "service/kit/Packs.h"

namespace vobrk {

namespace {

S2C_OpenBox Choose(Service& service, const std::string& uid, const C2S_OpenChooseBox& choice) {
    constexpr int most = 10000;
    const auto* material = MaterialConfig::Instance->TryGet(choice.boxID);
    const auto* box = NewTreasureConfig::Instance->TryGet(choice.boxID);
    const BaseProtocol::Ints &items = choice.newTreasureItemID, &nums = choice.numArray;
    auto isOffered = [&](int item) { return std::ranges::count(box->NewTreasureItemConfig, item) > 0; };
    auto isAmount = [](int num) { return num > 0 && num <= most; };
    if (!material || !OpensByChoice(*material) || !box || items.empty() || items.size() > 100 ||
        items.size() != nums.size() || !std::ranges::all_of(items, isOffered) ||
        !std::ranges::all_of(nums, isAmount)) {
        throw Refused{ApiMessage::WrongRequest};
    }
    const int opened = std::accumulate(nums.begin(), nums.end(), 0);
    S2C_OpenBox rewards;
    rewards.boxID = choice.boxID;
    rewards.rarity = box->Rarity;
    Goods::Pay(service, uid, choice.boxID, opened);
    Goods::Add(rewards, choice.boxID, "", -opened);
    for (size_t i = 0; i < items.size(); i++)
        Goods::Add(rewards, Packs::GiveOrWorth(service, uid, {Goods::DrawItem(items[i])}, nums[i]));
    return rewards;
}

void OnOpenChooseBox(Service& service, Session& session, const C2S_OpenChooseBox& request) {
    S2C_OpenBox reply;
    const int16_t returnCode = service.Step([&] { reply = Choose(service, session.uid, request); });
    reply.rtCode = returnCode;
    Tell(session, reply);
    if (returnCode != ApiMessage::Success) return;
    S2C_RefreshLimitedInfoData held;  // some boxes are
    held.limitedInfoData = service.profiles.Of(session.uid).limitedInfoData;
    Tell(session, held);
}

const MessageHandler openChooseBox(&OnOpenChooseBox);

}  // namespace

}  // namespace vobrk
