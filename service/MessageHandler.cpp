#include "service/MessageHandler.h"

#include <map>
#include <stdexcept>
#include <string>

#include "game/protocol/NetSystemManager.h"

namespace vobrk {

namespace {
std::map<int, MessageHandler::Answer>& ByCode() {
    static std::map<int, MessageHandler::Answer> byCode;
    return byCode;
}
}  // namespace

const MessageHandler::Answer* MessageHandler::Find(int code) {
    auto answer = ByCode().find(code);
    return answer == ByCode().end() ? nullptr : &answer->second;
}

void MessageHandler::Add(int code, std::string_view message, Answer answer) {
    if (!ByCode().emplace(code, std::move(answer)).second)
        throw std::logic_error("answered twice: " + std::string(message));
}

Packet EventWith(const BaseProtocol& message) {
    return {Packet::Kind::Event,
            EventCode::ReceiveServerData,
            {{ParameterCode::Data, NetSystemManager::GetProtocolBytes(message)}}};
}

void Tell(const Session& session, const BaseProtocol& message) {
    session.connection.Send(EventWith(message));
}

}  // namespace vobrk
