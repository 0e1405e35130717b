#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

// By a ticket a client proves that it has logged in before. The service stores only its hash.
std::string NewTicket();
std::string TicketHash(std::string_view ticket);

std::string Digits(std::span<const uint8_t> bytes);  // two for each
std::vector<uint8_t> BytesOf(std::string_view digits);

}  // namespace vobrk
