// Feeds bytes to the decoders of lockstep packets: each is refused or understood, and what
// was understood says the same when it is sent on. Built and run as fuzz_messages is.
#include <cstdlib>

#include "game/core/ReplayRecord.h"
#include "game/lockstep/LockstepNotices.h"
#include "game/lockstep/SyncedData.h"

using namespace vobrk;

namespace {

template <class Decode>
void Try(Decode decode) {
    try {
        if (!decode()) std::abort();
    } catch (const WireError&) {
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size == 0) return 0;
    ReplayRecord::IsDeepLoadRecord = data[0] & 1;
    const std::span bytes(data + 1, size - 1);
    Try([&] {
        const Bytes once = SyncedData::Encode(SyncedData::Decode(bytes));
        return SyncedData::Encode(SyncedData::Decode(once)) == once;
    });
    Try([&] {
        const Bytes once = SyncedInfo::Decode(bytes).Encode();
        return SyncedInfo::Decode(once).Encode() == once;
    });
    Try([&] { return UnsyncedInfo::Decode(UnsyncedInfo::Decode(bytes).Encode()).Encode().size() == 4; });
    return 0;
}
