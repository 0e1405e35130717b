#include <algorithm>

#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/SeasonPass.h"
#include "game/protocol/messages/SeasonMessages.h"

namespace vobrk::Answers {

namespace {

void TakeWare(UserDataManager& user, const S2C_SeasonShopBuy& reply) {
    auto& slots = user.seasonAdventureData.shopList.shopDataArray;
    const auto slot = std::ranges::find(slots, reply.id, &ShopData::id);
    if (slot != slots.end()) {
        LogManager::LogEventToServer(
            30048, {"0", std::to_string(reply.id), std::to_string(reply.shopData.canBuyCount),
                    Join(reply.type, ";"), Join(reply.config, ";"), Join(reply.Num, ";"),
                    std::to_string(slot->costType), "", std::to_string(slot->costNum)});
        *slot = reply.shopData;
    }
    UIUtils::NewOpenBox(0, reply.type, reply.config, reply.Num);
    Mark("SeasonAdventure_Shop", "SeasonAdventure_OpenTreasureBox");
}

void TakeGift(UserDataManager& user, const S2C_SeasonPrivilegeReward& reply) {
    user.seasonAdventureData.seasonPrivilegeReward = reply;
    Mark("SeasonAdventure_Privilege");
    if (const auto* row = SeasonBattlePassCheckInConfig::Instance->TryGet(reply.finishGetDay))
        LogManager::LogEventToServer(
            30050, {"0", std::to_string(reply.finishGetDay), std::to_string(row->Type), row->Config,
                    std::to_string(row->Num)});
}

void HearSeasonShop() {
    OnSuccess<S2C_SeasonShopList>([](auto& user, auto& reply) {
        user.seasonAdventureData.shopList = reply;
        Mark("SeasonAdventure_Shop", "SeasonAdventure_OpenTreasureBox");
    });
    OnSuccess<S2C_SeasonShopBuy>([](auto& user, auto& reply) { TakeWare(user, reply); });
    OnSuccess<S2C_SeasonPrivilegeReward>([](auto& user, auto& reply) { TakeGift(user, reply); });
}

const Hearer registered(&HearSeasonShop);

}  // namespace

}  // namespace vobrk::Answers
