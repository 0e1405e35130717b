#include "game/core/EventBehaviour.h"

#include <stdexcept>

#include "engine/base/Text.h"
#include "game/core/EventDispatcher.h"

namespace vobrk {

void EventBehaviour::AddListener(std::string_view eventName, Delegate listener) {
    auto [place, isNew] = delegateDic.try_emplace(std::string(eventName), listener);
    if (!isNew) throw std::logic_error(Text("该事件已经被注册：{0}", eventName));
    EventDispatcher::Instance().AddListener(eventName, std::move(listener));
}

void EventBehaviour::RemoveListener(std::string_view eventName) {
    auto place = delegateDic.find(eventName);
    if (place == delegateDic.end()) return;
    EventDispatcher::Instance().RemoveListener(eventName, place->second);
    delegateDic.erase(place);
}

void EventBehaviour::RemoveAllListeners() {
    for (auto& [eventName, listener] : delegateDic) {
        EventDispatcher::Instance().RemoveListener(eventName, listener);
    }
    delegateDic.clear();
}

}  // namespace vobrk
