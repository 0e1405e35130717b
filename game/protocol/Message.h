#pragma once
#include "game/protocol/BaseProtocol.h"

namespace vobrk {

template <int CODE>
struct MessageOf : BaseProtocol {
    static constexpr int Code = CODE;
    int code() const override { return CODE; }
};

// Declares a message: its class, its code, and its fields in the order in which they travel.
//     MESSAGE(C2S_ReadMail, 66, {
//         String uid;
//         int mailId;
//     });
// This is all there is to write: the declaration is also kept as text, from which the code that writes, reads
// and prints messages learns the fields' names and types. The .cpp beside it registers the class
// (MessageClass.h).
//
// What messages have in common: uid is the sender's account. rtCode is 2001 for success (ApiMessage); most
// replies with another code carry nothing else. Lists about the same things have one entry for each, in the
// same order.
#define MESSAGE(name, code, ...)                                      \
    struct name##Fields : MessageOf<code> __VA_ARGS__;                \
    struct name : name##Fields {                                      \
        static constexpr std::string_view Declaration = #__VA_ARGS__; \
        name() : name##Fields() {} /* every number starts at 0 */     \
    }

}  // namespace vobrk
