#include "game/online/AuthenticationValues.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/PercentCode.h"
#include "engine/base/Text.h"

namespace vobrk {

void AuthenticationValues::TakeTicket(std::string_view ticket, std::string_view serverKey) {
    Token = Text("{0}@{1}", ticket, serverKey);
}

std::string AuthenticationValues::TicketFor(std::string_view serverKey) const {
    size_t end = std::min(Token.rfind('@'), Token.size());
    std::string_view giver = std::string_view(Token).substr(std::min(end + 1, Token.size()));
    return giver.empty() || giver == serverKey ? Token.substr(0, end) : "";
}

void AuthenticationValues::SetKeyValueToDic(std::string_view key, std::string_view value) {
    auto entry = std::ranges::find(keyValueDic, key, &std::pair<std::string, std::string>::first);
    if (entry == keyValueDic.end()) {
        keyValueDic.emplace_back(key, value);
    } else {
        entry->second = value;
    }
}

const std::string& AuthenticationValues::GetValue(std::string_view key) const {
    auto entry = std::ranges::find(keyValueDic, key, &std::pair<std::string, std::string>::first);
    if (entry == keyValueDic.end()) throw std::out_of_range(Text("no authentication value {0}", key));
    return entry->second;
}

void AuthenticationValues::RefreshAuthParameter() {
    AuthGetParameters.clear();
    for (auto& [key, value] : keyValueDic) AddAuthParameter(key, value);
}

void AuthenticationValues::AddAuthParameter(std::string_view key, std::string_view value) {
    AuthGetParameters +=
        Text("{0}{1}={2}", AuthGetParameters.empty() ? "" : "&", PercentEncode(key), PercentEncode(value));
}

}  // namespace vobrk
