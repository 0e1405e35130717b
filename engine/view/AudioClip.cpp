#include "engine/view/AudioClip.h"

#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <cstring>
#include <mutex>

#include "engine/assets/AssetPackage.h"
#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Log.h"
#include "engine/base/ReadFile.h"
#include "engine/base/Text.h"
#include "engine/view/Samples.h"
#include "engine/view/SoundPlayer.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadClip(const AssetInfo& info) {
    return std::make_shared<AudioClip>(info.file.stem().string(), info.Source());
}
const AssetReader ogg{".ogg", ReadClip}, wav{".wav", ReadClip}, mp3{".mp3", ReadClip};

constexpr std::string_view volumeMark = "\nvolume ";
constexpr size_t volumeLength = volumeMark.size() + 7;

float TakeVolume(std::string_view& file) {
    const std::string_view end = file.substr(file.size() - std::min(file.size(), volumeLength));
    if (!end.starts_with(volumeMark)) return 1;
    file.remove_suffix(volumeLength);
    return BaseTypeTranslate::ToFloat(end.substr(volumeMark.size()));
}

}  // namespace

std::string AudioClip::WithVolume(std::string file, float volume) {
    return std::move(file) + Text("{0}{1:07.3f}", volumeMark, volume);
}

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

std::unique_ptr<SoundStream> AudioClip::OpenStream() const {
    if (!unpacking.IsDone() || sound->isUnpacked) return nullptr;
    auto stream = SoundStream::Open(sound->file);
    if (stream) {
        const uintmax_t end = std::filesystem::file_size(sound->file);
        const std::string mark = ReadFile(sound->file, end - volumeLength).value_or("");
        std::string_view rest = mark;
        stream->volume = TakeVolume(rest);
    }
    return stream;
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
    const std::string packed = ReadFile(file).value_or("");
    std::string_view bytes = packed;
    const float volume = TakeVolume(bytes);
    SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    Mix_Chunk* chunk = Mix_LoadWAV_RW(stream, 0);
    if (stream) SDL_RWclose(stream);  // the library would leave it open if the file is broken
    if (chunk) {
        samples.resize(chunk->alen / sizeof(int16_t));
        std::memcpy(samples.data(), chunk->abuf, samples.size() * sizeof(int16_t));
        const auto silent = CountSilent(samples);
        if (silent < std::ssize(samples)) samples.erase(samples.begin(), samples.begin() + silent);
        Scale(samples, volume);
        Mix_FreeChunk(chunk);
    } else if (!packed.empty()) {  // an empty file stands for a sound that isn't installed
        Log::Error("can't play {0}: {1}", name, Mix_GetError());
    }
    isUnpacked = true;
}

float AudioClip::Length() {
    LoadAudioData();
    return Samples().size() / 2 / static_cast<float>(Rate);
}

}  // namespace vobrk
