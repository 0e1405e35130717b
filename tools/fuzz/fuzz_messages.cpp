// Feeds bytes to the decoder of the message that the first of them name. Not part of ./check:
//     cmake --preset fuzz && cmake --build --preset fuzz --target fuzz_messages
//     build/fuzz/fuzz_messages -max_total_time=600 -malloc_limit_mb=64 CORPUS
// An input that finds something becomes a case in tests/game/protocol.
#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "game/protocol/MessageClass.h"

using namespace vobrk;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size < 2) return 0;
    // The next code that there is, so that every input reaches some decoder.
    int code = (data[0] << 8 | data[1]) % 468;
    StreamBuffer in({data + 2, data + size});
    auto found = std::ranges::lower_bound(MessageClass::All(), code, {}, &MessageClass::code);
    auto message = found->make();
    try {
        message->Decode(in);
    } catch (const std::runtime_error&) {
        return 0;
    }
    // What was accepted can be said again, and reads as the same.
    StreamBuffer out, again;
    try {
        message->Encode(out);
    } catch (const std::length_error&) {
        return 0;  // a broken text grows when it is repaired, here beyond what can be sent
    }
    out.Seek(0, StreamBuffer::Origin::Begin);
    auto read = found->make();
    read->Decode(out);
    read->Encode(again);
    if (again.ToArray() != out.ToArray()) std::abort();
    if (message->ToString() != read->ToString()) std::abort();
    return 0;
}
