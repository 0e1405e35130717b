#pragma once
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/Listeners.h"

namespace vobrk {

// The one channel on which modules announce that something happened, and others hear
// it without knowing them. A raise calls every listener of the name at once, in order
// of registration; one added meanwhile is called too. What a listener throws is logged
// and the next one runs. Main thread only.
//     EventDispatcher::Instance().AddListener(name, On(this, &MyPanel::OnMoneyChange));
//     EventDispatcher::Instance().Dispatcher(name, 3, playerName);
class EventDispatcher {
public:
    static EventDispatcher& Instance();

    void AddListener(std::string_view eventName, Delegate listener);
    // Removes the first listener that equals the given one.
    void RemoveListener(std::string_view eventName, const Delegate& listener);
    void ClearListener(std::string_view eventName);

    int CountListeners() const;  // of all names

    // The payload's exact types select the signature; a text may be given in any form and arrives as
    // std::string. A listener of another signature ends the raise with std::invalid_argument.
    template <class... Args>
    void Dispatcher(std::string_view eventName, const Args&... args) {
        static_assert(sizeof...(Args) <= 4);
        if (Listeners* listeners = Find(eventName)) listeners->Raise(eventName, Payload(args)...);
    }

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    template <class T>
    static decltype(auto) Payload(const T& value) {
        if constexpr (std::is_convertible_v<const T&, std::string_view> && !std::is_same_v<T, std::string>) {
            return std::string(std::string_view(value));
        } else {
            return (value);
        }
    }

    Listeners* Find(std::string_view eventName);

    std::unordered_map<std::string, Listeners, Hash, std::equal_to<>> dic;
};

}  // namespace vobrk
