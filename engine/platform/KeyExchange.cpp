#include "engine/platform/KeyExchange.h"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

namespace vobrk {

namespace {

void RequireExchange(bool worked) {
    if (!worked) throw std::runtime_error("the exchange of keys failed");
}

}  // namespace

KeyExchange::KeyExchange() : key(EVP_PKEY_Q_keygen(nullptr, nullptr, "X25519")), publicKey(32) {
    size_t size = publicKey.size();
    RequireExchange(key &&
                    EVP_PKEY_get_raw_public_key(static_cast<EVP_PKEY*>(key), publicKey.data(), &size) == 1);
}

KeyExchange::~KeyExchange() { EVP_PKEY_free(static_cast<EVP_PKEY*>(key)); }

std::string KeyExchange::Secret(const std::vector<uint8_t>& othersPublicKey) const {
    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> other(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_X25519, nullptr, othersPublicKey.data(), othersPublicKey.size()),
        EVP_PKEY_free);
    RequireExchange(other != nullptr);
    std::unique_ptr<EVP_PKEY_CTX, void (*)(EVP_PKEY_CTX*)> context(
        EVP_PKEY_CTX_new(static_cast<EVP_PKEY*>(key), nullptr), EVP_PKEY_CTX_free);
    std::string secret(32, 0);
    size_t size = secret.size();
    RequireExchange(EVP_PKEY_derive_init(context.get()) == 1 &&
                    EVP_PKEY_derive_set_peer(context.get(), other.get()) == 1 &&
                    EVP_PKEY_derive(context.get(), reinterpret_cast<unsigned char*>(secret.data()), &size) ==
                        1);
    // The secret itself isn't evenly random.
    std::string evened(32, 0);
    RequireExchange(EVP_Digest(secret.data(), secret.size(), reinterpret_cast<unsigned char*>(evened.data()),
                               nullptr, EVP_sha256(), nullptr) == 1);
    return evened;
}

}  // namespace vobrk
