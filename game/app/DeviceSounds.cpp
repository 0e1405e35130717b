#include "engine/ui/UiSounds.h"
#include "engine/view/AudioClip.h"
#include "engine/view/SoundPlayer.h"
#include "game/core/AudioClipManager.h"

namespace vobrk {

namespace {

// Lets the game's sounds be heard wherever there is a view.
class DeviceSounds : public ISoundPlayer {
public:
    DeviceSounds() {
        AudioClipManager::soundPlayer = this;
        UiSounds::play = [](const std::string& name) { AudioClipManager::PlayButtonSound(name); };
    }

    float Length(Asset& clip) override { return AsClip(clip).Length(); }
    int Play(const std::shared_ptr<Asset>& clip, float volume, float pitch, bool loop,
             float fadeIn) override {
        return SoundPlayer::Main().Play(std::dynamic_pointer_cast<AudioClip>(clip), volume, pitch, loop,
                                        fadeIn);
    }
    void Pause(int index, float fadeOut) override { SoundPlayer::Main().Pause(index, fadeOut); }
    void Pause(const Asset& clip) override {
        SoundPlayer::Main().Pause(dynamic_cast<const AudioClip&>(clip));
    }
    void ChangeVolume(int index, float volume) override {
        SoundPlayer::Main().ChangeVolume(index, volume, 0);
    }

private:
    static AudioClip& AsClip(Asset& asset) { return dynamic_cast<AudioClip&>(asset); }
} installed;

}  // namespace

}  // namespace vobrk
