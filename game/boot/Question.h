#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/platform/WebSender.h"

namespace vobrk {

// Asks a server past all caches on the way.
class Question {
public:
    explicit Question(const std::string& url);

    std::function<bool()> IsAnswered() const;  // to be awaited
    const WebAnswer& Answer() const { return **answer; }
    std::string Error() const;  // empty: there is none
    std::string Line() const;   // the answer's text

private:
    std::shared_ptr<std::optional<WebAnswer>> answer = std::make_shared<std::optional<WebAnswer>>();
};

}  // namespace vobrk
