#include "game/panels/season/SeasonTeamFaces.h"

#include "engine/base/Text.h"
#include "game/account/UserDataManager.h"
#include "game/config/PlainLooks.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Seasons.h"
#include "game/ui/goods/HeadIconUtil.h"
#include "game/words/Marks.h"

namespace vobrk {

void TeamBadge::Show(int frame, int emblem) {
    auto pathOf = [](int logo) {
        const auto* row = SeasonLogoConfig::Instance->TryGet(logo);
        return row ? row->IconPath : "";
    };
    kuang->SetSprite(pathOf(frame));
    teamIcon->SetSprite(pathOf(emblem));
}

std::vector<TeamMate> TeamMatesOf(const BaseProtocol::Strings& names, const BaseProtocol::Strings& frames,
                                  const BaseProtocol::Strings& heads, size_t team) {
    const auto allNames = Split(std::string(PartOf(names, team)), '|'),
               allFrames = Split(std::string(PartOf(frames, team)), '|'),
               allHeads = Split(std::string(PartOf(heads, team)), '|');
    std::vector<TeamMate> mates;
    for (size_t i = 0; i < allNames.size(); i++)
        mates.push_back({allNames[i], PartOf(allFrames, i), PartOf(allHeads, i)});
    return mates;
}

void TeamFace::Show(const TeamMate& mate) {
    const auto* head = PlayerHeadConfig::Instance->TryGet(mate.head);
    headImage->SetSprite(head ? head->SpritePath : "");
    const std::string frame = mate.frame.empty() ? PlainLooks::frame : mate.frame;
    UIUtils::SetPlayerHeadFrameNew(*headBgItem, frame);
    nameText->text = UserDataManager::SpecialAppearance_NickName(frame, WithoutMarks(mate.name));
}

}  // namespace vobrk
