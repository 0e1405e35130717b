#include "game/account/LocalSettings.h"

#include "game/core/AudioClipManager.h"
#include "game/core/Raise.h"
#include "game/core/TextUtils.h"
#include "game/ui/Toast.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

template <class Follower, class... Args>
void Tell(const Follower& follower, const Args&... args) {
    if (follower) follower(args...);
}

}  // namespace

LocalSettings::Followers LocalSettings::followers;

void LocalSettings::ApplySettings() {
    SetBgmVolume(bgmVolume);
    SetEffectSoundVolume(effectSoundVolume);
    ShakeCamera(isShake);
    ShowFps(isShowFPS);
    SetResolution(resolutionLevel);
    SetEffectNumLevel(effectNumLevel);
    Tell(followers.readEffectTransparency);
}

void LocalSettings::SetBgmVolume(float volume) { AudioClipManager::ChangeBGMVolume(volume); }
void LocalSettings::SetEffectSoundVolume(float volume) { AudioClipManager::ChangeEffectSoundVolume(volume); }

void LocalSettings::OnWeaponLocked(bool isLocked) {
    Toast(isLocked ? "已锁定武器" : "已解锁武器");
    Raise(EventName::GameEvent::OnLockWeapon, isLocked);
}

void LocalSettings::ShowFps(bool isShown) { Tell(followers.showFps, isShown); }
void LocalSettings::ShakeCamera(bool shakes) { Tell(followers.shakeCamera, shakes); }
void LocalSettings::SetResolution(int level) { Tell(followers.scaleLight, level == 0 ? 1.0f : 0.6f); }

void LocalSettings::SetEffectNumLevel(int level) {
    static constexpr EffectLimits limits[] = {{10, 10, 10, 50}, {20, 20, 15, 120}, {30, 30, 20, 200}};
    Tell(followers.limitEffects, limits[level == 0 || level == 1 ? level : 2]);
}

void LocalSettings::ReadEffectTransparency(int) { Tell(followers.readEffectTransparency); }

void LocalSettings::HideScreenEffect(int value) { Raise(Event::OnHideDevazaScreenEffect, value == 1); }

}  // namespace vobrk
