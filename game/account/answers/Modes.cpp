#include "game/account/answers/Answers.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

void HearModes() {
    OnSuccess<S2C_EchoDream>(
        [](auto&, auto& reply) { UIPanelManager::ShowPanel("EchoDreamEnterNotification", reply); });
    OnAny<S2C_RefreshLimitedInfoData>([](auto& user, auto& news) {
        user.limitedInfo = news.limitedInfoData;
        Raise(Event::OnEpitaphSpaceDataUpdate);
    });
}

const Hearer registered(&HearModes);

}  // namespace

}  // namespace vobrk::Answers
