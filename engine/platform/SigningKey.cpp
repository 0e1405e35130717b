#include "engine/platform/SigningKey.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace vobrk {

namespace {

void RequireSigning(bool worked) {
    if (!worked) throw std::runtime_error("a signing key doesn't work");
}

using Key = std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)>;
using Context = std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)>;

Key PrivateKey(const SigningKey::Bytes& half) {
    return {EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, half.data(), half.size()), EVP_PKEY_free};
}

}  // namespace

SigningKey::Bytes SigningKey::New() {
    Bytes half(32);
    RequireSigning(RAND_bytes(half.data(), static_cast<int>(half.size())) == 1);
    return half;
}

SigningKey::SigningKey(const Bytes& privateHalf) : privateHalf(privateHalf), publicHalf(publicSize) {
    Key key = PrivateKey(privateHalf);
    size_t size = publicSize;
    RequireSigning(key && EVP_PKEY_get_raw_public_key(key.get(), publicHalf.data(), &size) == 1);
}

SigningKey::Bytes SigningKey::Sign(std::span<const uint8_t> text) const {
    Key key = PrivateKey(privateHalf);
    Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    Bytes signature(signatureSize);
    size_t size = signatureSize;
    RequireSigning(EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
                   EVP_DigestSign(context.get(), signature.data(), &size, text.data(), text.size()) == 1);
    return signature;
}

bool SigningKey::HasSigned(std::span<const uint8_t> publicHalf, std::span<const uint8_t> text,
                           std::span<const uint8_t> signature) {
    Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, publicHalf.data(), publicHalf.size()),
            EVP_PKEY_free);
    Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    return key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), signature.data(), signature.size(), text.data(), text.size()) == 1;
}

}  // namespace vobrk
