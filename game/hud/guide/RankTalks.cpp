// Things that a rank opens and that a few words in the town's menu explain.
#include "engine/base/Routine.h"
#include "game/account/connection/LogManager.h"
#include "game/hud/guide/GuideTargets.h"
#include "game/hud/guide/RankGuide.h"

namespace vobrk {

namespace {

using Texts = std::vector<std::string>;

constexpr const char* AliceHead = "GuideNotification/headBig_Alice";

// About one of the menu's buttons.
Routine Explain(GuideNotification& guide, const char* head, const char* button, Texts texts) {
    guide.SetHead(0, head);
    SceneObject* target = ElementOf("NewLobbyUINotification", button);
    if (!target) co_return;
    guide.heightLightObjList = {target};
    co_await guide.ShowHeightLightCoroutine(0, texts);
}
Routine Achievement(GuideNotification& guide) {
    LogManager::LogEventToServer(40012, {"0", "0"});
    co_await Explain(guide, AliceHead, "achievementBtn", Texts(1, "AchievementGuideTalk"));
    co_await Explain(guide, "LobbyUI/headBig_Kate", "achievementBtn", Texts(1, "AchievementGuideTalk2"));
}
Routine EveryDayMission(GuideNotification& guide) {
    return Explain(guide, AliceHead, "taskBtn", {"DailyTaskGuide"});
}
Routine Tower(GuideNotification& guide) {
    LogManager::LogEventToServer(40013, {"0", "0"});
    return Explain(guide, AliceHead, "modeBtn", {"TowerGuideTalk"});
}
Routine TrainingRoom(GuideNotification& guide) {
    return Explain(guide, "GuideNotification/headBig_Aragorn", "trainBtn",
                   {"TrainingGuideTalk001", "TrainingGuideTalk002"});
}
Routine RelicsDraw(GuideNotification& guide) {
    return Explain(guide, "LobbyUI/headBig_Relics", "relicsBtn", {"RelicsSummonGuide001"});
}
Routine ForgingWeapon(GuideNotification& guide) {
    return PointAtEntry(guide, AliceHead, MenuList::Preparation, 4,
                        {"ForgerGuideTalk001", "ForgerGuideTalk002", "ForgerGuideTalk003"});
}
Routine ForgingPotion(GuideNotification& guide) {
    return PointAtEntry(guide, AliceHead, MenuList::Preparation, 5,
                        {"ForgerGuideTalk004", "ForgerGuideTalk005"});
}
Routine ChapterIII(GuideNotification&) {
    UIPanelManager::ShowPanel("GameStartNotification");
    co_return;
}

const RankGuide registered[] = {{UnlockItem::Achievement, &Achievement},
                                {UnlockItem::EveryDayMission, &EveryDayMission},
                                {UnlockItem::Tower, &Tower},
                                {UnlockItem::TrainingRoom, &TrainingRoom},
                                {UnlockItem::RelicsDraw, &RelicsDraw},
                                {UnlockItem::ForgingWeapon, &ForgingWeapon},
                                {UnlockItem::ForgingPotion, &ForgingPotion},
                                {UnlockItem::ChapterIII, &ChapterIII}};

}  // namespace

}  // namespace vobrk
