#include "service/Ticket.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <charconv>
#include <stdexcept>

#include "engine/base/Text.h"

namespace vobrk {

std::string Digits(std::span<const uint8_t> bytes) {
    std::string digits;
    for (uint8_t byte : bytes) digits += Text("{0:02x}", byte);
    return digits;
}

std::vector<uint8_t> BytesOf(std::string_view digits) {
    std::vector<uint8_t> bytes(digits.size() / 2);
    for (size_t i = 0; i < bytes.size(); i++) {
        std::from_chars(digits.data() + 2 * i, digits.data() + 2 * i + 2, bytes[i], 16);
    }
    return bytes;
}

std::string NewTicket() {
    unsigned char bytes[32];
    if (RAND_bytes(bytes, sizeof bytes) != 1) throw std::runtime_error("no random bytes");
    return Digits(bytes);
}

std::string TicketHash(std::string_view ticket) {
    unsigned char hash[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (EVP_Digest(ticket.data(), ticket.size(), hash, &size, EVP_sha256(), nullptr) != 1) {
        throw std::runtime_error("no hash");
    }
    return Digits({hash, size});
}

}  // namespace vobrk
