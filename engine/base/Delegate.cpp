#include "engine/base/Delegate.h"

namespace vobrk {

bool Delegate::operator==(const Delegate& other) const {
    return signature == other.signature && thunk == other.thunk && target == other.target &&
           owner == other.owner && method == other.method;
}

}  // namespace vobrk
