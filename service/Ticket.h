#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

// What a client shows to prove that it has logged in before. Only its hash is ever stored.
std::string NewTicket();
std::string TicketHash(std::string_view ticket);

std::string Digits(std::span<const uint8_t> bytes);  // two for each
std::vector<uint8_t> BytesOf(std::string_view digits);

}  // namespace vobrk
