#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Protocol16.h"

namespace vobrk {

class FieldVisitor;

// Everything said to the server or to the other players, and every record nested in it:
// plain data, declared as Message.h shows.
class BaseProtocol {
public:
    virtual ~BaseProtocol() = default;

    virtual int code() const = 0;
    virtual std::string_view Name() const = 0;

    // The fields alone: the code goes in front of a whole message, not of a nested record.
    virtual void Encode(StreamBuffer& dout) const;
    virtual void Decode(StreamBuffer& din);

    // For people: every field by name, indented by tabs. Secrets stay blank.
    virtual std::string ToString(int tabCount = 0) const;

    virtual void Fields(FieldVisitor& visitor) = 0;

    // What the field lists call their types.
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
