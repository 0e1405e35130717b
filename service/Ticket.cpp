#include "service/Ticket.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <span>
#include <stdexcept>

#include "engine/base/Text.h"

namespace vobrk {

namespace {

std::string Digits(std::span<const unsigned char> bytes) {
    std::string digits;
    for (unsigned char byte : bytes) digits += Text("{0:02x}", byte);
    return digits;
}

}  // namespace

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
