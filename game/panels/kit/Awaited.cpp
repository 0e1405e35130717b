#include "game/panels/kit/Awaited.h"

#include <utility>

#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"

namespace vobrk {

namespace {

constexpr auto login = EventName::UserDataEvent::OnS2CLogin;

}  // namespace

void Awaited::Begin() {
    constexpr double longestSilence = 10;  // seconds
    until = Clock::Seconds() + longestSilence;
    EventDispatcher::Instance().AddListener(login, On(this, &Awaited::End));
}

void Awaited::End() {
    until = 0;
    if (!forget) return;
    std::exchange(forget, {})();
    EventDispatcher::Instance().RemoveListener(login, On(this, &Awaited::End));
}

}  // namespace vobrk
