#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Log.h"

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

    // The payload's exact types select the signature; a text may be given in any form and arrives as
    // std::string. A listener of another signature ends the raise with std::invalid_argument.
    template <class... Args>
    void Dispatcher(std::string_view eventName, const Args&... args) {
        static_assert(sizeof...(Args) <= 4);
        if (Listeners* listeners = Find(eventName)) Raise(eventName, *listeners, Payload(args)...);
    }

private:
    // Where a raise is. Raises of one name nest, and removing a listener must not make any of them skip one.
    struct Walk {
        size_t next = 0;
        Walk* outer = nullptr;
    };
    struct Listeners {
        std::vector<Delegate> list;
        Walk* walk = nullptr;
        void Remove(size_t index);
    };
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

    template <class... Args>
    void Raise(std::string_view eventName, Listeners& listeners, const Args&... args) {
        struct Entered : Walk {
            Listeners& listeners;
            explicit Entered(Listeners& listeners) : Walk{0, listeners.walk}, listeners(listeners) {
                listeners.walk = this;
            }
            ~Entered() { listeners.walk = outer; }
        } walk(listeners);

        while (walk.next < listeners.list.size()) {
            Delegate listener = listeners.list[walk.next];  // a copy: the call may change the list
            if (!listener.CanCall()) {
                listeners.Remove(walk.next);
                continue;
            }
            if (!listener.Takes<Args...>()) WrongPayload(eventName);
            walk.next++;
            Contained(eventName, [&] { listener.Call(args...); });
        }
    }

    Listeners* Find(std::string_view eventName);
    [[noreturn]] static void WrongPayload(std::string_view eventName);

    std::unordered_map<std::string, Listeners, Hash, std::equal_to<>> dic;
};

}  // namespace vobrk
