#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Protocol16.h"

namespace vobrk {

// Everything said to the server or to the other players, and every record nested in it:
// plain data, declared as Message.h shows.
class BaseProtocol {
public:
    virtual ~BaseProtocol() = default;

    virtual int code() const = 0;

    // The fields alone: the code goes in front of a whole message, not of a nested record.
    virtual void Encode(StreamBuffer& dout) const;
    virtual void Decode(StreamBuffer& din);

    // For people: every field by name, indented by tabs. Secrets stay blank.
    virtual std::string ToString(int tabCount = 0) const;

    // The types of fields, besides bool, uint8_t, int16_t, int, int64_t, other messages and vectors of them.
    using String = Protocol16::String;
    using Strings = Protocol16::Strings;
    using Bytes = Protocol16::Bytes;
    using Ints = Protocol16::Ints;
    using Longs = Protocol16::Longs;
    // A text that no log may show: a password, a token, who somebody is.
    struct Secret : String {
        Secret& operator=(String value) {
            String::operator=(std::move(value));
            return *this;
        }
    };
};

}  // namespace vobrk
