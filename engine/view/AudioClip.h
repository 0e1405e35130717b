#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/AssetPackage.h"

namespace vobrk {

// A sound as its file has it; it is unpacked when it's first played or measured.
class AudioClip : public Asset {
public:
    static constexpr int Rate = 44100;

    AudioClip(std::string name, std::string file) : name(std::move(name)), file(std::move(file)) {}

    const std::string name;

    // Spares the first play the work. A broken file is logged and stays silent.
    void LoadAudioData();
    bool IsLoaded() const { return file.empty(); }
    float Length();  // seconds

    // Left and right in turns, Rate pairs a second.
    const std::vector<int16_t>& Samples() const { return samples; }

private:
    std::string file;
    std::vector<int16_t> samples;
};

}  // namespace vobrk
