#include "game/panels/kit/RewardedVideo.h"

#include "game/account/UserDataManager.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventDispatcher.h"

namespace vobrk {

using Event = EventName::GameEvent;

void RewardedVideo::Load() {
    constexpr int mostLoads = 5;
    if (isShown) return;
    End();
    loads = 0;
    if (!SDKController::SDKManager) return;
    Hear(Event::OnLoadADFail, [this] {
        if (SDKController::SDKManager && ++loads < mostLoads) SDKController::SDKManager->LoadAD();
    });
    SDKController::SDKManager->LoadAD();
}

void RewardedVideo::LoadNext() {
    End();
    Load();
}

void RewardedVideo::Show(std::function<void()> onWatched) {
    if (!SDKController::SDKManager || isShown) return;
    isShown = true;
    AudioClipManager::ChangeBGMVolume(0);
    Hear(Event::OnPlayADFial, [this] { LoadNext(); });
    Hear(Event::OnWatchSucces, [this, onWatched = std::move(onWatched)] {
        const auto call = onWatched;
        LoadNext();
        call();
    });
    SDKController::SDKManager->OpenMoment();
}

void RewardedVideo::End() {
    for (auto& [event, listener] : std::exchange(heard, {}))
        EventDispatcher::Instance().RemoveListener(event, listener);
    if (std::exchange(isShown, false))
        AudioClipManager::ChangeBGMVolume(UserDataManager::Instance()->bgmVolume);
}

void RewardedVideo::Hear(std::string_view event, std::function<void()> call) {
    heard.emplace_back(event, Listener<>(std::move(call)));
    EventDispatcher::Instance().AddListener(event, heard.back().second);
}

}  // namespace vobrk
