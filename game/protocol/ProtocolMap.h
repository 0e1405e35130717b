#pragma once
#include <map>

#include "engine/base/Listeners.h"
#include "engine/base/TypeName.h"
#include "game/protocol/BaseProtocol.h"

namespace vobrk {

// Who wants to hear of each class of message. Main thread only.
class ProtocolMap {
public:
    // The listener takes one T. One that is added twice is called twice.
    template <class T>
    void AddListener(Delegate listener) {
        if (!listener.Takes<T>()) throw std::invalid_argument("a listener for another message");
        delegateDic.try_emplace(T::Code, &Raise<T>).first->second.listeners.Add(std::move(listener));
    }
    template <class T>
    void RemoveListener(const Delegate& listener) {
        auto entry = delegateDic.find(T::Code);
        if (entry != delegateDic.end()) entry->second.listeners.Remove(listener);
    }
    template <class T>
    void RemoveAllListener() {
        auto entry = delegateDic.find(T::Code);
        if (entry != delegateDic.end()) entry->second.listeners.Clear();
    }

    // Calls the listeners of the message's class in the order of adding; one added meanwhile waits for the
    // next message.
    void Dispatch(const BaseProtocol& message) {
        auto entry = delegateDic.find(message.code());
        if (entry != delegateDic.end()) entry->second.raise(entry->second.listeners, message);
    }

    int CountListeners() const {
        int count = 0;
        for (auto& [code, heard] : delegateDic) count += heard.listeners.Count();
        return count;
    }

private:
    struct Heard {
        explicit Heard(void (*raise)(Listeners&, const BaseProtocol&)) : raise(raise) {}
        void (*raise)(Listeners&, const BaseProtocol&);
        Listeners listeners;
    };

    template <class T>
    static void Raise(Listeners& listeners, const BaseProtocol& message) {
        listeners.RaiseToPresent(TypeName<T>(), static_cast<const T&>(message));
    }

    std::map<int, Heard> delegateDic;  // by code
};

}  // namespace vobrk
