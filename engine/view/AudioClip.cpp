#include "engine/view/AudioClip.h"

#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/view/SoundPlayer.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadClip(const AssetInfo& info, std::string bytes) {
    return std::make_shared<AudioClip>(info.file.stem().string(), std::move(bytes));
}
const AssetReader ogg{".ogg", ReadClip}, wav{".wav", ReadClip}, mp3{".mp3", ReadClip};

// Some files begin with a tenth of a second of it: a shot would be heard after its bullet is seen.
void SkipSilence(std::vector<int16_t>& samples) {
    constexpr int heard = 300;
    auto begin =
        std::find_if(samples.begin(), samples.end(), [](int16_t one) { return std::abs(one) > heard; });
    if (begin != samples.end()) samples.erase(samples.begin(), begin - (begin - samples.begin()) % 2);
}

}  // namespace

void AudioClip::Preload() {
    if (IsLoaded() || !unpacking.IsDone()) return;
    SoundPlayer::Main();       // files are unpacked for the device it opens
    static Jobs::Handle last;  // one after another, to leave the other workers to the game
    unpacking = last = Jobs::Run(
        [wanted = std::weak_ptr(sound), name = name] {
            if (auto sound = wanted.lock()) sound->Unpack(name);
        },
        last);
}

void AudioClip::LoadAudioData() {
    unpacking.Wait();
    if (IsLoaded()) return;
    SoundPlayer::Main();
    sound->Unpack(name);
}

void AudioClip::Sound::Unpack(const std::string& name) {
    static std::mutex mutex;  // the library isn't made for several threads
    std::lock_guard guard(mutex);
    SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    Mix_Chunk* chunk = Mix_LoadWAV_RW(stream, 0);
    SDL_RWclose(stream);  // left to the library, a broken file's would stay open
    if (chunk) {
        samples.resize(chunk->alen / sizeof(int16_t));
        std::memcpy(samples.data(), chunk->abuf, samples.size() * sizeof(int16_t));
        SkipSilence(samples);
        Mix_FreeChunk(chunk);
    } else {
        Log::Error("can't play {0}: {1}", name, Mix_GetError());
    }
    file = {};
}

float AudioClip::Length() {
    LoadAudioData();
    return Samples().size() / 2 / static_cast<float>(Rate);
}

}  // namespace vobrk
