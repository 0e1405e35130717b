#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// What a client shows to prove that it has logged in before. Only its hash is ever stored.
std::string NewTicket();
std::string TicketHash(std::string_view ticket);

}  // namespace vobrk
