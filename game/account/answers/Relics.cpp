#include <algorithm>

#include "game/account/answers/Answers.h"
#include "game/protocol/messages/RelicMessages.h"

namespace vobrk::Answers {

namespace {

void HearRelics() {
    OnSuccess<S2C_RelicsDatas>([](auto& user, auto& reply) {
        for (const S2C_RelicsData& raised : reply.relicData) {
            auto relic = user.relicsDataDic.find(raised.relicsID);
            if (relic == user.relicsDataDic.end()) continue;
            relic->second.Update(raised);
            Mark("LobbyUI_Relics");
        }
    });
    OnAny<S2C_RelicsCondition>([](auto& user, auto& news) {
        for (size_t i = 0; i < std::min(news.conditionID.size(), news.num.size()); i++)
            user.relicConditionDic[news.conditionID[i]] = news.num[i];
    });
}

const Hearer registered(&HearRelics);

}  // namespace

}  // namespace vobrk::Answers
