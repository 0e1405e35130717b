#pragma once
#include <functional>
#include <map>
#include <stdexcept>
#include <string>

#include "engine/base/TypeName.h"
#include "game/protocol/NetSystemManager.h"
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
        if (!ByCode().emplace(Message::Code, call).second)
            throw std::logic_error("answered twice: " + std::string(TypeName<Message>()));
    }

    static const Answer* Find(int code) {
        auto answer = ByCode().find(code);
        return answer == ByCode().end() ? nullptr : &answer->second;
    }

private:
    static std::map<int, Answer>& ByCode() {
        static std::map<int, Answer> byCode;
        return byCode;
    }
};

inline Packet EventWith(const BaseProtocol& message) {
    return {Packet::Kind::Event,
            EventCode::ReceiveServerData,
            {{ParameterCode::Data, NetSystemManager::GetProtocolBytes(message)}}};
}

inline void Tell(const Session& session, const BaseProtocol& message) {
    session.connection.Send(EventWith(message));
}

}  // namespace vobrk
