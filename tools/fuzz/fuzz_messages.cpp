// Feeds bytes to the decoder of the message that the first of them name. Not part of ./check:
//     cmake --preset fuzz && cmake --build --preset fuzz --target fuzz_messages
//     build/fuzz/fuzz_messages -max_total_time=600 CORPUS tests/game/protocol/found
// An input that finds something is kept in tests/game/protocol/found, where a test reads it again.
#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "game/protocol/MessageClass.h"

using namespace vobrk;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    StreamBuffer in({data, data + size});
    std::unique_ptr<BaseProtocol> message;
    try {
        // The next code that there is, so that every input reaches some decoder.
        int code = Protocol16::DeserializeShort(in) & 511;
        auto& classes = MessageClass::All();
        message = std::ranges::lower_bound(classes, code, {}, &MessageClass::code)->make();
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
    auto read = MessageClass::CreateProtocol(message->code());
    read->Decode(out);
    read->Encode(again);
    if (again.ToArray() != out.ToArray()) std::abort();
    if (message->ToString() != read->ToString()) std::abort();
    return 0;
}
