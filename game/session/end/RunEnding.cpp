#include "game/session/end/RunEnding.h"

#include "engine/base/Kinds.h"
#include "game/account/LostAnswer.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/account/runs/RunResults.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/session/end/Settlement.h"
#include "game/session/run/SingleRecord.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/dialogs/Warn.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<RunEnding> registered;

void TellResult(bool isWon) {
    if (*RunEnding::show) return (*RunEnding::show)(isWon);
    UINotificationUtil::ShowWarningNotification(Utils::GetTranslationSafely("战斗结束"),
                                                Utils::GetTranslationSafely(isWon ? "战斗胜利" : "战斗失败"),
                                                true, false, &RunEnding::Leave);
}

}  // namespace

void RunEnding::Init() {
    runResults->countProtocol = Settlement::countProtocol;
    runResults->isCredited = Settlement::IsCredited;
    runResults->leave = Leave;
    EventDispatcher::Instance().AddListener(EventName::RoomEvent::OnThrownOut, Listener<>(&BeOut));
}

void RunEnding::Awake() {
    EventDispatcher::Instance().AddListener(EventName::GameEvent::OnFinish, On(this, &RunEnding::Show));
}

void RunEnding::Show(bool isWon) {
    // The HUD's banner leads on to the results, and these lead home.
    const bool isToldThere = !RunResults::FirstPanel().empty() && UIPanelManager::HasPanel("UIGame");
    if (*show || !isToldThere) return TellResult(isWon);
    LostAnswer::ExpectMore();  // for players who leave by the menu instead
}

// A player who comes back to a hero that is no longer theirs has to leave. Otherwise they would only watch
// it, and decide for the others.
void RunEnding::Update() {
    const PropertyHolder* hero = PropertyManager::LocalPlayer();
    const BaseInputController* input = hero ? hero->inputController : nullptr;
    if (isOut || !input || input->playerConnectionState != PlayerConnection::KickOut ||
        ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY || runResults->isCredited())
        return;
    isOut = true;
    BeOut();
}

void RunEnding::Leave() {
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    if (ReplayRecord::IsAlone()) {
        SingleRecord::EndGame();
    } else {
        run.LeaveRoom();
        if (ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY) run.SinglePlayerEndGame();
    }
    ReplayRecord::ClearRecordFlag();
    QuillonNetwork::RefreshActors();
}

void RunEnding::Settle() {
    const bool isShown = Settlement::IsCredited();
    Settlement::SendCountToServer(true);
    if (!isShown && Settlement::IsCredited()) LostAnswer::ExpectMore();  // no panel shows what it has brought
}

void RunEnding::GiveUp() {
    if (SceneName::IsRoomScene()) TutorialMenuMgr::Instance()->LeaveRoom("");
    if (!CustomLockvaneManager::IsInRoomPlay()) return RoomCustomDataManager::Instance()->ClearData();
    Settle();
    Raise(EventName::GameEvent::OnForceQuit);
    QuillonNetwork::SendOutgoingCommands();
    Leave();
}

void RunEnding::BeOut() {
    Warn("离线过久被移出队伍");
    if (CustomLockvaneManager::IsInRoomPlay()) return GiveUp();
    SingleRecord::GiveUp();
    RoomCustomDataManager::Instance()->LeaveRoom();
}

}  // namespace vobrk
