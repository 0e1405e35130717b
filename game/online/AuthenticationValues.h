#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace vobrk {

enum class CustomAuthenticationType : uint8_t { Custom = 0, EditorLogin = 6, None = 255 };

// How the player proves who it is. The parameters carry the password: never log them.
class AuthenticationValues {
public:
    explicit AuthenticationValues(std::string userId = {}) : UserId(std::move(userId)) {}

    CustomAuthenticationType authType = CustomAuthenticationType::None;
    std::string AuthGetParameters;  // the query text that is sent
    // The ticket that the server hands out at the first login and asks for at every later one, and the
    // account that it belongs to. Both are to be kept safe on the device and set again before the next login.
    std::string Token;
    std::string UserId;

    // Servers are told apart by the key with which they sign, if they sign at all. A ticket goes only to the
    // one that gave it; one that nobody has signed for goes to any.
    void TakeTicket(std::string_view ticket, std::string_view serverKey);
    std::string TicketFor(std::string_view serverKey) const;

    void SetKeyValueToDic(std::string_view key, std::string_view value);
    const std::string& GetValue(std::string_view key) const;  // throws for an unknown key

    // Writes the query text from all keys, in the order in which they were first set.
    void RefreshAuthParameter();
    void AddAuthParameter(std::string_view key, std::string_view value);

private:
    std::vector<std::pair<std::string, std::string>> keyValueDic;
};

}  // namespace vobrk
