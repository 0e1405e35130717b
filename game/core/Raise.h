#pragma once
#include "game/core/EventDispatcher.h"

namespace vobrk {

// Tells whoever listens to an event: Raise(EventName::UserDataEvent::OnMoneyChange).
template <class... Args>
void Raise(std::string_view eventName, const Args&... args) {
    EventDispatcher::Instance().Dispatcher(eventName, args...);
}

}  // namespace vobrk
