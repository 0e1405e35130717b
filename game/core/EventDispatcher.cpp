#include "game/core/EventDispatcher.h"

namespace vobrk {

EventDispatcher& EventDispatcher::Instance() {
    static EventDispatcher& instance = *new EventDispatcher;  // outlives whoever unsubscribes last
    return instance;
}

void EventDispatcher::AddListener(std::string_view eventName, Delegate listener) {
    Listeners* listeners = Find(eventName);
    if (!listeners) listeners = &dic[std::string(eventName)];
    listeners->Add(std::move(listener));
}

void EventDispatcher::RemoveListener(std::string_view eventName, const Delegate& listener) {
    if (Listeners* listeners = Find(eventName)) listeners->Remove(listener);
}

void EventDispatcher::ClearListener(std::string_view eventName) {
    if (Listeners* listeners = Find(eventName)) listeners->Clear();
}

Listeners* EventDispatcher::Find(std::string_view eventName) {
    auto place = dic.find(eventName);
    return place == dic.end() ? nullptr : &place->second;
}

int EventDispatcher::CountListeners() const {
    int count = 0;
    for (auto& [name, listeners] : dic) count += listeners.Count();
    return count;
}

}  // namespace vobrk
