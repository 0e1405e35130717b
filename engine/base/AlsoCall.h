#pragma once
#include <functional>
#include <type_traits>
#include <utility>

namespace vobrk {

// Lets a callback do this as well, after what it does already.
template <class... Args>
void AlsoCall(std::function<void(Args...)>& callback,
              std::type_identity_t<std::function<void(Args...)>> added) {
    if (!callback) {
        callback = std::move(added);
        return;
    }
    callback = [before = std::move(callback), added = std::move(added)](Args... args) {
        before(args...);
        added(args...);
    };
}

}  // namespace vobrk
