#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/Jobs.h"
#include "engine/view/SoundStream.h"

namespace vobrk {

// A sound as its file has it; it is unpacked when it's first played or measured, music while it is played.
class AudioClip : public Asset {
public:
    static constexpr int Rate = 44100;

    AudioClip(std::string name, std::string file) : name(std::move(name)) {
        if (!file.empty()) sound->file = std::make_shared<const std::string>(std::move(file));
    }

    // A file that is always played louder or softer: packages record as they like.
    static std::string WithVolume(std::string file, float volume);

    const std::string name;

    // Spares the first play the work: a worker does it. A broken file is logged and stays silent.
    void Preload();
    void LoadAudioData();
    std::unique_ptr<SoundStream> OpenStream() const;  // of music
    bool IsLoaded() const { return unpacking.IsDone() && !sound->file; }
    float Length();  // seconds

    // Left and right in turns, Rate pairs a second.
    const std::vector<int16_t>& Samples() const { return sound->samples; }

private:
    // Outlives the clip while a worker is at it: nobody who leaves a room waits for its music.
    struct Sound {
        std::shared_ptr<const std::string> file;  // none once it is unpacked
        std::vector<int16_t> samples;
        void Unpack(const std::string& name);
    };

    std::shared_ptr<Sound> sound = std::make_shared<Sound>();
    Jobs::Handle unpacking;
};

}  // namespace vobrk
