#include "service/kit/Deeds.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "service/kit/Periods.h"

namespace vobrk::Deeds {

namespace {

std::string NameOf(Deed deed) { return Text("deed {0}", static_cast<int>(deed)); }

}  // namespace

int Of(Service& service, const std::string& uid, Deed deed) {
    const S2C_Login profile = service.profiles.Of(uid);
    int sum = 0, most = 0;
    auto add = [&](int value) {
        sum += std::max(value, 0);
        most = std::max(most, value);
    };
    switch (deed) {
        case Deed::CardsDrawn:
            return profile.totalRandomCardNum;
        case Deed::Bounties:
            return profile.totalDailyTaskFinishNum;
        case Deed::DeckEdited:
            return profile.isEditorCardPackage;
        case Deed::Heroes:
            return static_cast<int>(std::ranges::count_if(
                profile.roleData, [](const S2C_RoleData& role) { return role.roleLevel >= 0; }));
        case Deed::HeroStars:
        case Deed::MostStars:
            for (const S2C_RoleData& role : profile.roleData) add(role.roleLevel);
            return deed == Deed::HeroStars ? sum : most;
        case Deed::TalentLevel:
            for (const S2C_RoleData& role : profile.roleData) add(role.talentLevel);
            return most;
        case Deed::CardLevels:
            for (const NewCardData& card : profile.newCardDataArray) add(card.level);
            return sum;
        default:
            return static_cast<int>(Periods::Number(service, uid, NameOf(deed), Periods::Ever));
    }
}

void Note(Service& service, const std::string& uid, Deed deed) {
    Periods::Add(service, uid, NameOf(deed), Periods::Ever);
}

}  // namespace vobrk::Deeds
