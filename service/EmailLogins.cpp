#include "service/EmailLogins.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <chrono>
#include <future>
#include <stdexcept>
#include <utility>

#include "game/protocol/ApiMessage.h"
#include "game/words/EmailRule.h"
#include "service/Ticket.h"

namespace vobrk {

namespace {

constexpr size_t saltDigits = 64;  // they stand before the hash

}  // namespace

EmailLogins::EmailLogins(Database& database) : database(database) {
    database.Prepare([this] {
        this->database.Run(
            "CREATE TABLE IF NOT EXISTS emails(email TEXT PRIMARY KEY, uid TEXT UNIQUE, hash TEXT,"
            " tries INTEGER DEFAULT 0, firstTry INTEGER DEFAULT 0)");
    });
}

int EmailLogins::Check(const std::string& email, const std::string& password, uint32_t machine, int64_t now,
                       std::string& uid) {
    if (!MayTry(machine, now)) return ApiMessage::TooManyTries;
    const std::string address = PlainAddress(email);
    const auto rows = database.Run("SELECT uid, hash FROM emails WHERE email = ?", {address});
    if (rows.empty() || FaultInPassword(password) != PasswordFault::None) return ApiMessage::WrongLogin;
    if (!MayTry(address, now)) return ApiMessage::TooManyTries;
    const std::string& kept = rows[0].Text(1);
    const std::string shown = Hash(password, kept.substr(0, saltDigits));
    if (shown.size() != kept.size() || CRYPTO_memcmp(shown.data(), kept.data(), kept.size()) != 0)
        return ApiMessage::WrongLogin;
    database.Run("UPDATE emails SET tries = 0 WHERE email = ?", {address});
    uid = rows[0].Text(0);
    return ApiMessage::Success;
}

int EmailLogins::Prepare(const std::string& email, const std::string& password, uint32_t machine, int64_t now,
                         std::string& hash) {
    if (!IsEmailAddress(email)) return ApiMessage::WrongAddress;
    if (FaultInPassword(password) != PasswordFault::None) return ApiMessage::WrongPassword;
    if (!MayTry(machine, now)) return ApiMessage::TooManyTries;
    if (!database.Run("SELECT uid FROM emails WHERE email = ?", {PlainAddress(email)}).empty())
        return ApiMessage::AddressIsTaken;
    hash = Hash(password, NewTicket());
    return ApiMessage::Success;
}

bool EmailLogins::Add(const std::string& uid, const std::string& email, const std::string& hash) {
    return !database
                .Run("INSERT OR IGNORE INTO emails(email, uid, hash) VALUES(?, ?, ?) RETURNING uid",
                     {PlainAddress(email), uid, hash})
                .empty();
}

bool EmailLogins::MayTry(uint32_t machine, int64_t now) {
    constexpr int most = 20;
    return ++tries.Of(machine, now) <= most;
}

// Counted before it is known how it ends: a kill on the way gives no try back.
bool EmailLogins::MayTry(const std::string& email, int64_t now) {
    constexpr int64_t most = 5, pause = 15 * 60'000;
    database.Run(
        "UPDATE emails SET tries = 0, firstTry = ? WHERE email = ? AND (tries = 0 OR abs(? - firstTry) >= ?)",
        {now, email, now, pause});
    return !database
                .Run("UPDATE emails SET tries = tries + 1 WHERE email = ? AND tries < ? RETURNING tries",
                     {email, most})
                .empty();
}

std::string EmailLogins::Hash(const std::string& password, const std::string& salt) const {
    auto work = [&] {
        constexpr uint64_t rounds = 1 << 15, blockSize = 8, lanes = 1, mostMemory = 64 << 20;
        unsigned char hash[32];
        if (EVP_PBE_scrypt(password.data(), password.size(),
                           reinterpret_cast<const unsigned char*>(salt.data()), salt.size(), rounds,
                           blockSize, lanes, mostMemory, hash, sizeof hash) != 1)
            throw std::runtime_error("no hash");
        return salt + Digits(hash);
    };
    auto result = std::async(std::launch::async, work);
    while (result.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) {
        if (database.whileWorking) database.whileWorking();
    }
    return result.get();
}

}  // namespace vobrk
