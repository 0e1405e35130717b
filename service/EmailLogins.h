#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <future>
#include <string>

#include "service/Database.h"
#include "service/Tries.h"

namespace vobrk {

// Accounts that an e-mail address and a password lead to, from any device. Of a password only a salted hash
// is kept. That is slow on purpose: one after the other is made by a thread of its own, while the service
// goes on, and who asked is answered by a later Update. Each machine has only so many wrong tries.
class EmailLogins {
public:
    // A return code; and after success whose address it is or, for a new one, the hash of the password.
    using Then = std::function<void(int returnCode, const std::string& found)>;

    explicit EmailLogins(Database& database);

    void Check(const std::string& email, const std::string& password, uint32_t machine, int64_t now,
               Then then);
    // Whether both could be used for an account.
    void Prepare(const std::string& email, const std::string& password, uint32_t machine, int64_t now,
                 const Then& then);
    void Update();
    bool IsWorking() const { return !waiting.empty(); }

    // From then on they lead to this account; false when they or it have another already.
    bool Add(const std::string& uid, const std::string& email, const std::string& hash);

private:
    struct Password {
        std::string text, salt;
        std::function<void(const std::string& hash)> then;
    };

    bool MayTry(uint32_t machine, int64_t now);
    bool MayTry(const std::string& email, uint32_t machine, int64_t now);
    void ForgetTries(const std::string& email, uint32_t machine, int64_t now);
    void Hash(Password password);
    void Begin();

    Database& database;
    Tries tries{60'000};
    std::deque<Password> waiting;  // the first one is at work
    std::future<std::string> hash;
};

}  // namespace vobrk
