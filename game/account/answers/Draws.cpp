#include <algorithm>

#include "game/account/UnseenDraw.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/core/SceneName.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/messages/RelicMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

// Adds the new cards. A card that the account already has brings pieces instead: the service sends the
// balances of those, and of the price, next.
void TakeCards(UserDataManager& user, const BaseProtocol::Strings& cards,
               const std::vector<MaterialData>& pieces) {
    for (size_t i = 0; i < cards.size(); i++) {
        const bool isItself = i >= pieces.size() || pieces[i].num < 1;
        if (isItself && user.newCardPackageData.GetCardLevel(cards[i]) < 0)
            user.newCardPackageData.AddCard(cards[i]);
    }
    Mark("LobbyUI_CardBox");
}

void Reveal(const BaseProtocol& answer) {
    UnseenDraw::Keep(answer);
    if (SceneName::IsLobby()) UnseenDraw::Show();
}

void OnDraw(UserDataManager& user, const S2C_RandomCardPool& reply) {
    const auto& cards = reply.newCardPackgeArray;
    TakeCards(user, cards, reply.materialDataArray);
    user.totalRandomCardNum += static_cast<int>(cards.size());
    Mark("LobbyUI_PlayerLevel");
    Raise(EventName::RedImageEvent::NewHunter);
    LogManager::LogEventToServer(20005, {"0", cards.size() == 1 ? "1" : "10", Join(cards, ";"),
                                         std::string(reply.cardPoolData.newCardPoolConfig)});
    Reveal(reply);
}

void OnGift(UserDataManager& user, const S2C_RandomCardReward& reply) {
    TakeCards(user, reply.newCardPackge, reply.materialData);
    LogManager::LogEventToServer(
        20008, {"0", Join(reply.newCardPackge, ";"), std::string(reply.cardPoolData.newCardPoolConfig)});
    Reveal(reply);
}

// The panel that asked for the relics shows them itself while it is open.
void OnRelics(const S2C_OpenBox& drawn) {
    const auto* panel = UIPanelManager::GetPanel("RelicsDrawNotification");
    if (!panel || !panel->IsShow()) UIUtils::ShowGoods(drawn.typeArray, drawn.configArray, drawn.numArray);
    int price = 0;
    std::vector<std::string> types, configs, nums;
    for (size_t i = 0; i < drawn.typeArray.size(); i++) {
        const std::string config = i < drawn.configArray.size() ? drawn.configArray[i] : "";
        const int num = i < drawn.numArray.size() ? drawn.numArray[i] : 1;
        Utils::AddOutsideType(drawn.typeArray[i], config, num);
        if (num < 0) {
            price = drawn.typeArray[i];
            continue;
        }
        types.push_back(std::to_string(drawn.typeArray[i]));
        configs.push_back(config);
        nums.push_back(std::to_string(num));
    }
    Mark("LobbyUI_Relics");
    LogManager::LogEventToServer(
        30031, {"0", std::to_string(price), Join(types, ";"), Join(configs, ";"), Join(nums, ";")});
}

// New players are rewarded for draws, so this asks for their rewards after each.
template <class Draw>
void CountFirst() {
    OnSuccess<Draw>([](auto& user, auto&) {
        if (user.activityTime.CurrentUnixTime() < user.newPlayerRevelData.endTime) Send(C2S_NewPlayerRevel());
    });
}

// Says why a draw was refused, for example because the pool's week has ended.
template <class Draw>
void HearAnswer() {
    OnAny<Draw>([](auto&, auto& reply) {
        if (reply.rtCode != ApiMessage::Success) WarnOf(reply.rtCode);
    });
}

void HearDraws() {
    HearAnswer<S2C_RandomCardPool>();
    HearAnswer<S2C_RandomCardReward>();
    HearAnswer<S2C_RelicsDrawGet>();
    HearAnswer<S2C_ExtractSigil>();
    OnSuccess<S2C_RandomCardPool>([](auto& user, auto& reply) { OnDraw(user, reply); });
    OnSuccess<S2C_RandomCardReward>([](auto& user, auto& reply) { OnGift(user, reply); });
    OnSuccess<S2C_RelicsDrawGet>([](auto&, auto& reply) { OnRelics(reply.itemData); });
    CountFirst<S2C_RandomCardPool>();
    CountFirst<S2C_RelicsDrawGet>();
    CountFirst<S2C_ExtractSigil>();
    OnSuccess<S2C_NewPlayerRevel>([](auto& user, auto& reply) {
        user.newPlayerRevelData = reply;
        Mark("LobbyUI_NewPlayerRevel");
        Raise(Event::OnNewPlayerRevel);
    });
}

const Hearer registered(&HearDraws);

}  // namespace

}  // namespace vobrk::Answers
