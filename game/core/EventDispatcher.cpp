#include "game/core/EventDispatcher.h"

#include <algorithm>

namespace vobrk {

EventDispatcher& EventDispatcher::Instance() {
    static EventDispatcher& instance = *new EventDispatcher;  // outlives whoever unsubscribes last
    return instance;
}

void EventDispatcher::AddListener(std::string_view eventName, Delegate listener) {
    Listeners* listeners = Find(eventName);
    if (!listeners) listeners = &dic[std::string(eventName)];
    listeners->list.push_back(std::move(listener));
}

void EventDispatcher::RemoveListener(std::string_view eventName, const Delegate& listener) {
    Listeners* listeners = Find(eventName);
    if (!listeners) return;
    auto place = std::ranges::find(listeners->list, listener);
    if (place != listeners->list.end()) listeners->Remove(place - listeners->list.begin());
}

void EventDispatcher::ClearListener(std::string_view eventName) {
    Listeners* listeners = Find(eventName);
    if (!listeners) return;
    listeners->list.clear();
    for (Walk* walk = listeners->walk; walk; walk = walk->outer) walk->next = SIZE_MAX;  // ends the raise
}

void EventDispatcher::Listeners::Remove(size_t index) {
    list.erase(list.begin() + static_cast<ptrdiff_t>(index));
    for (Walk* one = walk; one; one = one->outer) {
        if (index < one->next && one->next != SIZE_MAX) one->next--;
    }
}

EventDispatcher::Listeners* EventDispatcher::Find(std::string_view eventName) {
    auto place = dic.find(eventName);
    return place == dic.end() ? nullptr : &place->second;
}

void EventDispatcher::WrongPayload(std::string_view eventName) {
    throw std::invalid_argument(
        Text("{0}: a listener takes another payload than the raiser gives", eventName));
}

}  // namespace vobrk
