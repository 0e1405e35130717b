#include "game/protocol/MessageKinds.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Text.h"

namespace vobrk {

std::vector<MessageKinds::Kind>& MessageKinds::List() {
    static std::vector<Kind> list;
    return list;
}

const std::vector<MessageKinds::Kind>& MessageKinds::All() { return List(); }

void MessageKinds::Register(Kind kind) {
    auto place = std::ranges::lower_bound(List(), kind.code, {}, &Kind::code);
    if (place != List().end() && place->code == kind.code) {
        throw std::logic_error(Text("two messages with code {0}", kind.code));
    }
    List().insert(place, kind);
}

std::unique_ptr<BaseProtocol> MessageKinds::CreateProtocol(int code) {
    auto kind = std::ranges::lower_bound(List(), code, {}, &Kind::code);
    if (kind == List().end() || kind->code != code)
        throw std::out_of_range(Text("no message with code {0}", code));
    return kind->make();
}

}  // namespace vobrk
