#pragma once
#include <list>
#include <string>

#include "service/Database.h"
#include "service/Session.h"

namespace vobrk {

// Notes who plays at which of the processes that share a database, and from which device, so that no process
// lets in a second device. What a process has noted still holds for up to a minute after it has ended.
class Presence {
public:
    explicit Presence(Database& database);

    // Whether the account plays from another device, at another process.
    bool IsElsewhere(const std::string& uid, const std::string& device, int64_t now);
    void Expect(int64_t now);  // somebody has come. All who come within a second are written together
    void Update(const std::list<Session>& sessions, int64_t now);  // to be called often

private:
    Database& database;
    const std::string process;
    int64_t next = 0;  // when the others are told again; 0: there is nobody
};

}  // namespace vobrk
