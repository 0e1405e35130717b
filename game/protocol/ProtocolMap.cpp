#include "game/protocol/ProtocolMap.h"

namespace vobrk {

void ProtocolMap::Dispatch(const BaseProtocol& message) {
    auto entry = delegateDic.find(message.code());
    if (entry != delegateDic.end()) entry->second.raise(entry->second.listeners, message);
}

int ProtocolMap::CountListeners() const {
    int count = 0;
    for (auto& [code, heard] : delegateDic) count += heard.listeners.Count();
    return count;
}

void ProtocolMap::Add(int code, RaiseMessage raise, Delegate listener) {
    delegateDic.try_emplace(code, raise).first->second.listeners.Add(std::move(listener));
}

void ProtocolMap::Remove(int code, const Delegate& listener) {
    auto entry = delegateDic.find(code);
    if (entry != delegateDic.end()) entry->second.listeners.Remove(listener);
}

void ProtocolMap::RemoveAll(int code) {
    auto entry = delegateDic.find(code);
    if (entry != delegateDic.end()) entry->second.listeners.Clear();
}

}  // namespace vobrk
