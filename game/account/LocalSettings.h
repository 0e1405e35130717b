#pragma once
#include "game/account/Setting.h"
#include "game/core/EventName.h"

namespace vobrk {

// How many pictures of each kind may be on screen at once.
struct EffectLimits {
    int Effect, UIFlyNum, SelfEffect, UIFlyNumSelf;
};

// What the player has set on this device, and small marks of what was already shown.
class LocalSettings {
    using Key = PlayerPrefsKey;
    using Event = EventName::UserDataEvent;
    static constexpr auto ofAccount = SettingOf::Account;

public:
    // Higher modules that follow these settings; each may be empty.
    struct Followers {
        std::function<void(bool)> showFps;
        std::function<void(bool)> shakeCamera;
        std::function<void(float)> scaleLight;  // the overlay that lights the sprites
        std::function<void(const EffectLimits&)> limitEffects;
        std::function<void()> readEffectTransparency;
    };
    static Followers followers;

    Setting<std::string> userChooseHero{Key::UserChooseHero, "BloodMage", ofAccount,
                                        Raises(Event::OnUserChooseHeroChange)};
    Setting<float> bgmVolume{Key::BGMVolume, 1, SetBgmVolume};
    Setting<float> effectSoundVolume{Key::EffectSoundVolume, 1, SetEffectSoundVolume};

    Setting<int> joystickType{Key::JoystickType, 2, Raises(Event::OnJoystickTypeChange)};
    Setting<float> statickJoystickOffset{Key::StaticJoystickOffset, 0, Raises(Event::OnJoystickOffsetChange)};
    Setting<float> clickBtnOffset{Key::ClickBtnOffset, 0, Raises(Event::OnJoystickOffsetChange)};
    Setting<bool> IsLockWeapon{Key::IsLockWeapon, false, ofAccount, OnWeaponLocked};

    Setting<bool> isShowFPS{Key::ShowFPS, false, ShowFps};
    Setting<bool> isShake{Key::IsShake, true, ShakeCamera};
    Setting<int> resolutionLevel{Key::ResolutionLevel, 0, SetResolution};  // 0 is full
    Setting<int> effectNumLevel{Key::EffectNumLevel, 1, SetEffectNumLevel};
    Setting<int> miniMapShowType{Key::MiniMapShowType, 1};
    Setting<int> btnArrayShowType{Key::BtnArrayShowType, 1};
    Setting<int> PlayerEffectShow{Key::PlayerEffectShow, 0, ReadEffectTransparency};  // 0 all, 1 own, 2 none
    Setting<int> selfEffectTransparency{Key::selfEffectTransparency, 100, ReadEffectTransparency};
    Setting<int> othersEffectTransparency{Key::othersEffectTransparency, 100, ReadEffectTransparency};
    Setting<int> PlayerAutoActiveCard{Key::PlayerAutoActiveCard, 0};  // 1: cards take effect by themselves
    Setting<int> HideDevazaScreenEffect{Key::DevazaScreenEffect, 0, HideScreenEffect};
    Setting<int> BuffAboveHeight{Key::BuffAboveHeight, 0, RaisesWithValue(Event::OnBuffAboveHeightChange)};
    Setting<int> BuffAboveDisplay{Key::BuffAboveDisplay, 0, RaisesWithValue(Event::OnBuffAboveDisplayChange)};

    Setting<int> lastSelectBigMap{Key::LastSelectBigMapIndex, 0};
    Setting<int> PassedRoom{Key::PassedRoom, 0, ofAccount};
    Setting<int> PassedBigMap{Key::PassedBigMap, 0, ofAccount};
    Setting<int> IsAppraise{Key::IsAppraise, 0, ofAccount};

    Setting<std::string> unseenDraw{Key::UnseenDraw, "", ofAccount};  // see UnseenDraw.h
    Setting<int> relicsPoolTips{Key::RelicsPoolTips, 0};  // 1: the list of relic pools has been opened

    // Unix times.
    Setting<std::string> LastAppraiseTime{Key::LastAppraiseTime, "0"};
    Setting<std::string> lastLoginShowPoster{Key::LastCloseButtonClickTime, "0", ofAccount};
    Setting<std::string> LastLoginShowFirstRechange{Key::lastLoginShowFirstRechange, "0", ofAccount};

protected:
    void ApplySettings();  // all of them, when the game starts

private:
    static void SetBgmVolume(float volume);
    static void SetEffectSoundVolume(float volume);
    static void OnWeaponLocked(bool isLocked);
    static void ShowFps(bool isShown);
    static void ShakeCamera(bool shakes);
    static void SetResolution(int level);
    static void SetEffectNumLevel(int level);
    static void HideScreenEffect(int value);
    static void ReadEffectTransparency(int value);
};

}  // namespace vobrk
