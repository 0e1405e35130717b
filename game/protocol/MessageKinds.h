#pragma once
#include <memory>
#include <vector>

#include "game/protocol/BaseProtocol.h"

namespace vobrk {

// All messages that can be received, by code. MESSAGE_BODY registers one.
class MessageKinds {
public:
    struct Kind {
        int code;
        std::unique_ptr<BaseProtocol> (*make)();
    };

    template <class T>
    struct Of {
        Of() {
            Register({T::Code, [] { return std::unique_ptr<BaseProtocol>(new T); }});
        }
    };

    static const std::vector<Kind>& All();  // sorted by code

    // Throws for a code without a class.
    static std::unique_ptr<BaseProtocol> CreateProtocol(int code);

private:
    static std::vector<Kind>& List();
    static void Register(Kind kind);
};

}  // namespace vobrk
