#include "game/boot/Question.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"

namespace vobrk {

Question::Question(const std::string& url) {
    auto stamp = static_cast<int32_t>(Clock::UnixMilliseconds() * 10000);
    WebSender::Default().Send({.url = Text("{0}?t={1}", url, stamp)},
                              [answer = answer](const WebAnswer& came) { *answer = came; });
}

std::function<bool()> Question::IsAnswered() const {
    return [answer = answer] { return answer->has_value(); };
}

std::string Question::Error() const {
    if (Answer().IsSuccess()) return {};
    return Answer().error.empty() ? Text("status {0}", Answer().status) : Answer().error;
}

std::string Question::Line() const {
    std::string text = Answer().body;
    return text.erase(text.find_last_not_of("\r\n") + 1);
}

}  // namespace vobrk
