// A player's first time in a gathering room: how a run begins.
#include "engine/base/Routine.h"
#include "game/account/Entry.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/hud/guide/GuideNotification.h"
#include "game/hud/guide/GuideTargets.h"
#include "game/hud/town/UIGameRoom.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

Routine RoomCoroutine(GuideNotification& guide, std::vector<int>) {
    co_await Seconds(0.5);
    SceneObject* start = UIGameRoom::GetStartBtn();
    if (!start || !start->IsActive()) co_return;  // another player leads the room
    SDKEventManager::SendSDKEvent4xx(44007, "1");
    guide.ShowClickMask();
    guide.heightLightObjList = {start};
    co_await guide.ShowHeightLightCoroutine(2, "hunterGuide_025", true);
    if (guide.lastTap != GuideNotification::Tap::OnTarget) co_return;

    const RoomState& run = *RoomCustomDataManager::Instance();
    const std::string entry = Utils::EntryPanel(run.gameType, run.difficulty);
    guide.HideAllTalkItem();
    UIGameRoom::StartGameClick();
    co_await guide.Meet(entry);
    guide.heightLightObjList = {ElementOf(entry, "enterBtn")};
    co_await guide.ShowEffectHeightLightCoroutine(2, "hunterGuide_026", true);
    if (guide.lastTap != GuideNotification::Tap::OnTarget) co_return;
    Press(ElementOf(entry, "enterBtn"));
    UserDataManager::Instance()->PassedRoom = 1;
}

const GuideScript registered(GuideScript::FirstRoom, &RoomCoroutine);

}  // namespace

}  // namespace vobrk
