#pragma once
#include "game/protocol/BaseProtocol.h"

// A message is its code and its list of fields, in the order in which they travel:
//     #define C2S_ReadMail_FIELDS(FIELD) FIELD(String, uid) FIELD(int, mailId)
//     MESSAGE(C2S_ReadMail, 66)
// The types are those of BaseProtocol, other messages, and vectors of them. Next to the
// declaration's .cpp, MESSAGE_BODY(C2S_ReadMail) makes its code and registers it.
#define MESSAGE(NAME, CODE)                          \
    class NAME : public BaseProtocol {               \
    public:                                          \
        static constexpr int Code = CODE;            \
        NAME##_FIELDS(MESSAGE_MEMBER)                \
                                                     \
            int code() const override;               \
        std::string_view Name() const override;      \
        void Fields(FieldVisitor& visitor) override; \
    };

#define MESSAGE_MEMBER(TYPE, NAME) TYPE NAME{};
