#include "engine/view/SoundStream.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <span>

#include "engine/view/AudioClip.h"
#include "engine/view/Samples.h"

namespace vobrk {

struct SoundStream::Decoder {
    std::shared_ptr<const std::string> file;
    std::string_view bytes;
    float volume;
    size_t at = 0;
    OggVorbis_File vorbis{};  // empty until it is opened; may be cleared all the same

    ~Decoder() { ov_clear(&vorbis); }

    static size_t Read(void* to, size_t size, size_t count, void* self) {
        auto& from = *static_cast<Decoder*>(self);
        const size_t length = std::min(size * count, from.bytes.size() - from.at);
        std::memcpy(to, from.bytes.data() + from.at, length);
        from.at += length;
        return length / size;
    }
    static int Seek(void* self, ogg_int64_t offset, int whence) {
        auto& in = *static_cast<Decoder*>(self);
        const auto length = static_cast<ogg_int64_t>(in.bytes.size());
        const ogg_int64_t to = offset + (whence == SEEK_CUR   ? static_cast<ogg_int64_t>(in.at)
                                         : whence == SEEK_END ? length
                                                              : 0);
        if (to < 0 || to > length) return -1;
        in.at = static_cast<size_t>(to);
        return 0;
    }
    static long Tell(void* self) { return static_cast<long>(static_cast<Decoder*>(self)->at); }
};

SoundStream::SoundStream(std::unique_ptr<Decoder> decoder) : decoder(std::move(decoder)) {}
SoundStream::~SoundStream() = default;

std::unique_ptr<SoundStream> SoundStream::Open(std::shared_ptr<const std::string> file,
                                               std::string_view bytes, float volume) {
    constexpr size_t longOnes = 300'000;
    if (bytes.size() < longOnes || !bytes.starts_with("OggS")) return nullptr;
    auto decoder = std::make_unique<Decoder>(std::move(file), bytes, volume);
    const ov_callbacks calls{Decoder::Read, Decoder::Seek, nullptr, Decoder::Tell};
    if (ov_open_callbacks(decoder.get(), &decoder->vorbis, nullptr, 0, calls) != 0) return nullptr;
    const vorbis_info* info = ov_info(&decoder->vorbis, -1);
    if (info->rate != AudioClip::Rate || info->channels > 2) return nullptr;
    return std::unique_ptr<SoundStream>(new SoundStream(std::move(decoder)));
}

bool SoundStream::ReadSome(std::vector<int16_t>& samples) {
    int16_t read[4096];
    int part = 0;
    const long bytes =
        ov_read(&decoder->vorbis, reinterpret_cast<char*>(read), sizeof read, 0, sizeof(int16_t), 1, &part);
    if (bytes == OV_HOLE) return true;
    if (bytes <= 0) return false;
    const std::span<int16_t> some(read, static_cast<size_t>(bytes) / sizeof(int16_t));
    std::vector<int16_t> pairs;
    if (ov_info(&decoder->vorbis, -1)->channels == 2) {
        pairs.assign(some.begin(), some.end());
    } else {
        for (int16_t one : some) pairs.insert(pairs.end(), {one, one});
    }
    if (isSilent) pairs.erase(pairs.begin(), pairs.begin() + CountSilent(pairs));
    isSilent = isSilent && pairs.empty();
    Scale(pairs, decoder->volume);
    samples.insert(samples.end(), pairs.begin(), pairs.end());
    return true;
}

void SoundStream::Fill(std::vector<int16_t>& samples, size_t count, bool loops) {
    size_t begun = count;  // where it began anew
    while (samples.size() < count) {
        if (ReadSome(samples)) continue;
        if (!loops || samples.size() == begun) return;
        begun = samples.size();
        isSilent = true;
        if (ov_pcm_seek(&decoder->vorbis, 0) != 0) return;
    }
}

}  // namespace vobrk
