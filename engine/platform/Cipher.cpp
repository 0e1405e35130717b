#include "engine/platform/Cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <optional>
#include <stdexcept>

namespace vobrk {

namespace {

// With a password the salt first; then nonce, tag and the encrypted bytes.
constexpr size_t saltSize = 16, nonceSize = 12, tagSize = 16;

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

void Require(bool worked) {
    if (!worked) throw std::runtime_error("encrypted data is damaged or has another password");
}

struct PasswordKey {
    std::string password, salt, key = std::string(32, 0);

    PasswordKey(std::string_view password, std::string_view salt) : password(password), salt(salt) {
        Require(PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), Bytes(salt), saltSize,
                                  10000, EVP_sha256(), static_cast<int>(key.size()), Bytes(key)) == 1);
    }
};
// Kept, since making a key is slow on purpose, and files are written again and again.
thread_local std::optional<PasswordKey> lastKey;

std::string Run(std::string_view in, std::string_view key, std::string_view nonce, std::string& tag,
                bool encrypt) {
    Require(key.size() == 32);
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                       EVP_CIPHER_CTX_free);
    std::string out(in.size(), 0);
    int size = 0, rest = 0;
    Require(EVP_CipherInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce), encrypt) ==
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

std::string RandomBytes(size_t count) {
    std::string bytes(count, 0);
    if (RAND_bytes(Bytes(bytes), static_cast<int>(count)) != 1) throw std::runtime_error("no random bytes");
    return bytes;
}

}  // namespace

std::string EncryptWithKey(std::string_view bytes, std::string_view key) {
    std::string nonce = RandomBytes(nonceSize), tag;
    std::string out = Run(bytes, key, nonce, tag, true);
    return nonce + tag + out;
}

std::string DecryptWithKey(std::string_view encrypted, std::string_view key) {
    Require(encrypted.size() >= nonceSize + tagSize);
    std::string tag(encrypted.substr(nonceSize, tagSize));
    return Run(encrypted.substr(nonceSize + tagSize), key, encrypted.substr(0, nonceSize), tag, false);
}

std::string Encrypt(std::string_view bytes, std::string_view password) {
    if (!lastKey || lastKey->password != password) lastKey.emplace(password, RandomBytes(saltSize));
    return lastKey->salt + EncryptWithKey(bytes, lastKey->key);
}

std::string Decrypt(std::string_view encrypted, std::string_view password) {
    Require(encrypted.size() >= saltSize);
    const std::string_view salt = encrypted.substr(0, saltSize);
    if (!lastKey || lastKey->password != password || lastKey->salt != salt) lastKey.emplace(password, salt);
    return DecryptWithKey(encrypted.substr(saltSize), lastKey->key);
}

}  // namespace vobrk
