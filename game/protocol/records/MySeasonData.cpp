#include "game/protocol/records/MySeasonData.h"

#include "game/config/tables/SeasonTalents.h"
#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<MySeasonData> registered;

void MySeasonData::Init(const S2C_SeasonAdventureInfo& seasonAdventureInfo) {
    seasonTeamID = seasonAdventureInfo.teamInfo.teamID;
    isHavePrivilegeCard = seasonAdventureInfo.isHavePrivilegeCard;
    mySeasonTalentDataArray = seasonAdventureInfo.talentData.talentPageData.talentDataArray;
}

std::string MySeasonData::ToString(int) const { return std::to_string(seasonTeamID); }

float MySeasonData::GetAddSeasonScorePercent(int sameTeamPlayerNum) const {
    enum { Once = 0, ForEachOfTeam = 1 };
    float sum = 0;
    for (auto& talent : mySeasonTalentDataArray) {
        auto* row = SeasonTalentConfig::Instance->TryGet(talent.talentId);
        size_t level = talent.level;
        if (!row || talent.level < 1 || level > row->TeamAddSeasonScoreType.size() ||
            level > row->TeamAddSeasonScorePercent.size()) {
            continue;
        }
        float value = row->TeamAddSeasonScorePercent[level - 1] / 1000.0f;
        int type = row->TeamAddSeasonScoreType[level - 1];
        if (type == Once) sum += value;
        if (type == ForEachOfTeam) sum += value * sameTeamPlayerNum;
    }
    return sum;
}

}  // namespace vobrk
