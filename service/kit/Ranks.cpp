#include "service/kit/Ranks.h"

#include "service/kit/Registered.h"

namespace vobrk::Ranks {

namespace {

const KeptTable ranks(
    "CREATE TABLE IF NOT EXISTS ranks(board TEXT, uid TEXT, result INTEGER, time INTEGER, since INTEGER,"
    " shown TEXT, PRIMARY KEY(board, uid))");
const KeptTable ranksInOrder(
    "CREATE INDEX IF NOT EXISTS ranksInOrder ON ranks(board, result DESC, time, since, uid)");

Entry EntryOf(const Database::Row& row) {
    return {row.Text(0), row.Number(1), row.Number(2), row.Text(3), static_cast<int>(row.Number(4))};
}

}  // namespace

void Submit(Service& service, const std::string& board, const Entry& entry) {
    service.database.Run(
        "INSERT INTO ranks VALUES(?1, ?2, ?3, ?4, ?5, ?6) ON CONFLICT(board, uid) DO UPDATE"
        " SET result = ?3, time = ?4, since = ?5, shown = ?6 WHERE (?3, -?4) > (result, -time)",
        {board, entry.uid, entry.result, entry.time, service.Now(), entry.shown});
}

std::vector<Entry> First(Service& service, const std::string& board, int count) {
    std::vector<Entry> entries;
    for (auto& row : service.database.Run(
             "SELECT uid, result, time, shown, row_number() OVER (ORDER BY result DESC, time, since, uid)"
             " FROM ranks WHERE board = ? ORDER BY result DESC, time, since, uid LIMIT ?",
             {board, count}))
        entries.push_back(EntryOf(row));
    return entries;
}

void Forget(Service& service, const std::string& board) {
    service.database.Run("DELETE FROM ranks WHERE board = ?", {board});
}

void ShareEqual(std::vector<Entry>& entries) {
    int place = 0;
    const Entry* before = nullptr;
    for (Entry& entry : entries) {
        if (!before || entry.result != before->result || entry.time != before->time) place++;
        entry.place = place;
        before = &entry;
    }
}

std::optional<Entry> Own(Service& service, const std::string& board, const std::string& uid) {
    auto rows = service.database.Run(
        "SELECT uid, result, time, shown, 1 + (SELECT count(*) FROM ranks AS other WHERE other.board = "
        "own.board"
        " AND (-other.result, other.time, other.since, other.uid) < (-own.result, own.time, own.since, "
        "own.uid))"
        " FROM ranks AS own WHERE board = ? AND uid = ?",
        {board, uid});
    return rows.empty() ? std::nullopt : std::optional(EntryOf(rows[0]));
}

}  // namespace vobrk::Ranks
