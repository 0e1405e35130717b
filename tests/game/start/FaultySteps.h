#pragma once
#include <stdexcept>

#include "game/core/AudioClipManager.h"

namespace vobrk {

// Lets lessons fail in the middle: each of their steps begins with a sound, which can't be played.
class FaultySteps : public ISoundPlayer {
public:
    // In a running game, which keeps this player until its end.
    void Begin() {
        AudioClipManager::soundPlayer = this;
        AudioClipManager::Init();
        stepsClip = nullptr;
        AudioClipManager::PlayEffectSound("UI/highlightFousOn");
    }
    bool isFaulty = false;

private:
    int Play(const std::shared_ptr<Asset>& clip, float, float, bool, float) override {
        if (!stepsClip) stepsClip = clip.get();
        if (isFaulty && clip.get() == stepsClip) throw std::runtime_error("a lesson's fault");
        return 0;
    }
    float Length(Asset&) override { return 1; }
    void Pause(int, float) override {}
    void Pause(const Asset&) override {}
    void ChangeVolume(int, float) override {}

    const Asset* stepsClip = nullptr;
};

}  // namespace vobrk
