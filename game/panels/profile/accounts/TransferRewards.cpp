#include "game/panels/profile/accounts/TransferRewards.h"

#include <algorithm>

#include "game/account/LostAnswer.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"
#include "game/ui/Toast.h"

namespace vobrk::TransferRewards {

const S2C_TransferRewardView& Data() { return UserDataManager::Instance()->transferData; }

const BaseProtocol::Strings& Offers(Choice choice) {
    return choice == LegendaryCard ? Data().rewardOrangeCards
           : choice == EpicCard    ? Data().rewardPurpleCards
                                   : Data().rewardSkins;
}

int PlaceOf(Choice choice, const std::string& id) {
    const auto& offers = Offers(choice);
    const auto place = std::ranges::find_if(offers, [&](const std::string& offer) { return offer == id; });
    return place == offers.end() ? -1 : static_cast<int>(place - offers.begin());
}

int Left(Choice choice) {
    return choice == LegendaryCard ? Data().orangeCardNum
           : choice == EpicCard    ? Data().purpleCardNum
                                   : Data().skinNum;
}

int Taken(Choice choice, const std::string& id) {
    const auto& times = choice == LegendaryCard ? Data().rewardOrangeCardNums
                        : choice == EpicCard    ? Data().rewardPurpleCardNums
                                                : Data().rewardSkinNums;
    const int place = PlaceOf(choice, id);
    return place >= 0 && place < std::ssize(times) ? times[static_cast<size_t>(place)] : 0;
}

Choice ChoiceOf(const std::string& card) {
    constexpr int legend = 3;
    const auto* row = NewCardPackageConfig::Instance->TryGet(card);
    return row && row->Rarity == legend ? LegendaryCard : EpicCard;
}

void Choose(Choice choice, const std::string& id) {
    if (Left(choice) < 1) return Toast("TransferInfo_09");
    C2S_TransferRewardExchange request;
    request.type = choice;
    request.name = id;
    request.num = 1;
    request.index = PlaceOf(choice, id);
    LostAnswer::Expect<S2C_TransferRewardExchange>();
    Send(request);
}

}  // namespace vobrk::TransferRewards
