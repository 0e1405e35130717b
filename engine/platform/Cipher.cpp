#include "engine/platform/Cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <memory>
#include <stdexcept>

namespace vobrk {

namespace {

// salt, nonce, tag, then the encrypted bytes
constexpr size_t saltSize = 16, nonceSize = 12, tagSize = 16;
constexpr size_t headSize = saltSize + nonceSize + tagSize;

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

void Require(bool worked) {
    if (!worked) throw std::runtime_error("encrypted data is damaged or has another password");
}

std::string Run(std::string_view in, std::string_view password, std::string_view salt, std::string_view nonce,
                std::string& tag, bool encrypt) {
    std::array<unsigned char, 32> key;
    Require(PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), Bytes(salt), saltSize,
                              10000, EVP_sha256(), key.size(), key.data()) == 1);
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                       EVP_CIPHER_CTX_free);
    std::string out(in.size(), 0);
    int size = 0, rest = 0;
    Require(EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key.data(), Bytes(nonce), encrypt) ==
            1);
    Require(EVP_CipherUpdate(context.get(), Bytes(out), &size, Bytes(in), static_cast<int>(in.size())) == 1);
    if (!encrypt) {
        Require(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data()) == 1);
    }
    Require(EVP_CipherFinal_ex(context.get(), Bytes(out) + size, &rest) == 1);
    if (encrypt) {
        tag.resize(tagSize);
        Require(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()) == 1);
    }
    return out;
}

}  // namespace

std::string Encrypt(std::string_view bytes, std::string_view password) {
    std::string fresh(saltSize + nonceSize, 0), tag;
    if (RAND_bytes(Bytes(fresh), static_cast<int>(fresh.size())) != 1)
        throw std::runtime_error("no random bytes");
    std::string_view head = fresh;
    std::string out = Run(bytes, password, head.substr(0, saltSize), head.substr(saltSize), tag, true);
    return fresh + tag + out;
}

std::string Decrypt(std::string_view encrypted, std::string_view password) {
    Require(encrypted.size() >= headSize);
    std::string tag(encrypted.substr(saltSize + nonceSize, tagSize));
    return Run(encrypted.substr(headSize), password, encrypted.substr(0, saltSize),
               encrypted.substr(saltSize, nonceSize), tag, false);
}

}  // namespace vobrk
