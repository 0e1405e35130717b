#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/config/PropertyAdditionUtil.h"
#include "game/config/tables/Talents.h"
#include "game/protocol/records/MyRoleData.h"

namespace vobrk {

class MySeasonData;

// The rules of talents, and what talents give. A page is given by its position among the hero's pages.
class TalentUtil {
public:
    using Additions = PropertyAdditionUtil::Additions;

    static std::string NormalizePropertyConfig(
        std::string_view propertyConfig);  // without the level at its end

    enum class LevelUp {
        Can = 0,
        NeedsOthers = 1,
        Conflicts = 2,
        NoPointsLeft = 3,
        TooFewPointsSpent = 4,
        RoleIsLocked = 6,
        IsFull = 7,
    };
    // `cannotReason` becomes the reason, as text for the player.
    static LevelUp CanLevelUpTalent(const TalentConfig::Row& row, const MyRoleData& myRoleData, int pageIndex,
                                    std::string& cannotReason);
    static bool CanReduceTalent(const MyRoleData& roleData, int pageIndex,
                                const TalentConfig::Row& reduceTalent);

    // Heroes who never learned anything have no pages yet.
    static void MakePages(MyRoleData& roleData);
    static void WearPage(MyRoleData& roleData, int pageId);

    // The key of the row of NewTalentLevelConfig with the price of a point, for pages of this type.
    static int LevelKey(std::string_view hero, int pageType, int level);

    // These check no rules.
    static void AddTalent(MyRoleData& roleData, int pageIndex, const TalentConfig::Row& addTalent);
    static void ReduceTalent(MyRoleData& roleData, int pageIndex, const TalentConfig::Row& reduceTalent);
    static void ResetTalentPage(MyRoleData& roleData, int pageIndex);

    // Append what talents give: those of the worn page, and those of the season.
    static void RoleTalentAdditionRow(const MyRoleData& roleData, Additions& additions);
    static void SeasonTalentAdditionRow(const MySeasonData& seasonData, Additions& additions);
};

}  // namespace vobrk
