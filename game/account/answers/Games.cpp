#include "game/account/FlipPages.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/protocol/messages/BookMessages.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

// Reports turned cards, the boxes that complete lines have won, and the page that is finished.
void ReportFlip(const S2C_ActivityFlipCardInfo& before, const S2C_ActivityFlipCardInfo& now) {
    constexpr int ofCard = 30039, ofBox = 30040, ofPage = 30041, taken = 2;
    const FlipPages pages(before);
    const FlipPages::Page* page = pages.At(before.curPage);
    if (!page || before.season != now.season) return;
    const std::string number = std::to_string(before.curPage + 1);
    auto text = [](const auto& list, size_t place) -> std::string {
        if (place >= list.size()) return "";
        if constexpr (std::is_same_v<std::decay_t<decltype(list[0])>, int>)
            return std::to_string(list[place]);
        else
            return list[place];
    };
    if (now.isTurn) {
        for (int card : now.flipIndexArray) {
            const auto i = static_cast<size_t>(card);
            LogManager::LogEventToServer(
                ofCard, {"0", number, std::to_string(card + 1), text(page->ItemRewardType, i),
                         text(page->ItemRewardConfig, i), text(page->ItemRewardNum, i)});
        }
        for (size_t i = 0; i < std::min(before.boxStatus.size(), now.boxStatus.size()); i++) {
            if (now.boxStatus[i] != taken || before.boxStatus[i] == taken) continue;
            LogManager::LogEventToServer(ofBox,
                                         {"0", number, std::to_string(i + 1), text(page->RewardType, i),
                                          text(page->RewardConfig, i), text(page->RewardNum, i)});
        }
    }
    if (now.curPage != before.curPage)
        LogManager::LogEventToServer(
            ofPage, {"0", number, Join(page->AllRewardType, ";"), Join(page->AllRewardConfig, ";"),
                     Join(page->AllRewardNum, ";")});
}

void HearGames() {
    OnSuccess<S2C_ActivityFlipCardInfo>([](auto& user, auto& reply) {
        ReportFlip(user.activityFlipCardInfo, reply);
        user.activityFlipCardInfo = reply;
        Raise(Event::OnFlipCardActivityEntrance);
        Mark("HuntingActivity_ActivityFlipCard");
    });
}

const Hearer registered(&HearGames);

}  // namespace

}  // namespace vobrk::Answers
