#pragma once
#include "game/protocol/messages/SeasonMessages.h"

namespace vobrk {

MESSAGE(SeasonRecord, 10000, {
    int seasonTeamID;  // 0: in none
    bool isHavePrivilegeCard;
    std::vector<S2C_TalentData> mySeasonTalentDataArray;
});

// What the other players of a season's room need to know about a player.
class MySeasonData : public SeasonRecord {
public:
    MySeasonData() = default;
    explicit MySeasonData(const S2C_SeasonAdventureInfo& seasonAdventureInfo) { Init(seasonAdventureInfo); }
    void Init(const S2C_SeasonAdventureInfo& seasonAdventureInfo);

    std::string ToString(int tabCount = 0) const override;

    // How much higher the season score is for this player's talents and team: 0.1 for a tenth.
    float GetAddSeasonScorePercent(int sameTeamPlayerNum) const;
};

}  // namespace vobrk
