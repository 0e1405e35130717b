#include "service/Presence.h"

#include <random>

#include "engine/base/Log.h"

namespace vobrk {

namespace {

constexpr int64_t shortly = 1000, interval = 20'000, lasts = 60'000;  // ms

}  // namespace

Presence::Presence(Database& database) : database(database), process(std::to_string(std::random_device{}())) {
    database.Prepare([this] {
        this->database.Run(
            "CREATE TABLE IF NOT EXISTS present(uid TEXT PRIMARY KEY, device TEXT, process TEXT, until "
            "INTEGER)");
    });
}

bool Presence::IsElsewhere(const std::string& uid, const std::string& device, int64_t now) {
    return !database
                .Run("SELECT 1 FROM present WHERE uid = ? AND process != ? AND device != ? AND until > ?",
                     {uid, process, device, now})
                .empty();
}

void Presence::Expect(int64_t now) {
    if (!next || next > now + shortly) next = now + shortly;
}

void Presence::Update(const std::list<Session>& sessions, int64_t now) {
    if (!next || now < next) return;
    next = sessions.empty() ? 0 : now + interval;
    Contained("who is present", [&] {
        database.Step([&] {
            database.Run("DELETE FROM present WHERE process = ? OR until <= ?", {process, now});
            for (const Session& session : sessions) {
                if (session.uid.empty()) continue;
                // The client may be back at another process before this one has noticed that it was gone.
                database.Run("INSERT OR IGNORE INTO present VALUES(?, ?, ?, ?)",
                             {session.uid, session.deviceId, process, now + lasts});
            }
        });
    });
}

}  // namespace vobrk
