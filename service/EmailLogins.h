#pragma once
#include <cstdint>
#include <string>

#include "service/Database.h"
#include "service/Tries.h"

namespace vobrk {

// Accounts that an e-mail address and a password lead to, from any device. Of a password only a salted hash
// is kept. That is slow on purpose, so all of it happens outside of steps, while battles go on; and each
// machine and each address have only so many tries.
class EmailLogins {
public:
    explicit EmailLogins(Database& database);

    // Each answers a return code. Whose address it is, if the password is right.
    int Check(const std::string& email, const std::string& password, uint32_t machine, int64_t now,
              std::string& uid);
    // Whether both could be used for an account; then the hash of the password.
    int Prepare(const std::string& email, const std::string& password, uint32_t machine, int64_t now,
                std::string& hash);

    // From then on they lead to this account; false when they or it have another already.
    bool Add(const std::string& uid, const std::string& email, const std::string& hash);

private:
    bool MayTry(uint32_t machine, int64_t now);
    bool MayTry(const std::string& email, int64_t now);
    std::string Hash(const std::string& password, const std::string& salt) const;

    Database& database;
    Tries tries{60'000};
};

}  // namespace vobrk
