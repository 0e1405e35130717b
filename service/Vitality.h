#pragma once
#include <string>

#include "game/protocol/messages/VitalityMessages.h"
#include "service/Database.h"

namespace vobrk {

// How much every account can still enter for today: it is spent on runs and comes back with time.
class Vitality {
public:
    explicit Vitality(Database& database);

    VitalityData Of(const std::string& uid, int64_t now);         // Unix milliseconds
    void Spend(const std::string& uid, int points, int64_t now);  // as far as there are any

    static int64_t Milliseconds(int points);  // until so many are back
    static int64_t MillisecondsOfAll();

private:
    Database& database;
};

}  // namespace vobrk
