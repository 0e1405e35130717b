#pragma once
#include <functional>
#include <string_view>

#include "engine/base/TypeName.h"
#include "service/Service.h"

namespace vobrk {

// Answers one class of message that clients send to the game server. One line beside its code says so:
//     static const MessageHandler submitName(&OnSubmitName);
class MessageHandler {
public:
    using Answer = std::function<void(Service&, Session&, const BaseProtocol&)>;

    template <class Message>
    explicit MessageHandler(void (*answer)(Service&, Session&, const Message&)) {
        auto call = [answer](Service& service, Session& session, const BaseProtocol& message) {
            answer(service, session, static_cast<const Message&>(message));
        };
        Add(Message::Code, TypeName<Message>(), call);
    }

    static const Answer* Find(int code);

private:
    static void Add(int code, std::string_view message, Answer answer);
};

Packet EventWith(const BaseProtocol& message);
void Tell(const Session& session, const BaseProtocol& message);

}  // namespace vobrk
