#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

#include "game/config/KeyIndex.h"

namespace vobrk {

class CsvParser;
struct TableClass;

// A table as it looks to code that handles all tables alike. To look up known keys and columns, use the
// table's own class.
class IConfig {
public:
    // Reads a table from its text. Throws if something is wrong, and names table, line and column.
    static std::unique_ptr<IConfig> Read(const TableClass& tableClass, std::string_view text);

    virtual ~IConfig();
    IConfig(const IConfig&) = delete;
    IConfig& operator=(const IConfig&) = delete;

    const TableClass& Class() const { return *tableClass; }
    int NumRows() const { return rowCount; }
    void* RowAt(int i) const;

    // The row's place, or -1 if no row has this key.
    int TryGetListIndex(std::string_view key) const;
    int TryGetListIndex(int key) const;

    // Copies all values of another row except for its key. Code that holds the row sees the change.
    void CopyRow(int to, int from);
    bool IsChanged() const { return isChanged; }

    // The text for a localisation term in the player's language, or the term itself if it has none.
    static std::string Translate(const std::string& term);

    // The digest of the rows (not a name). The first Init() computes it, and later changes of rows don't
    // affect it.
    std::string configName;
    void Init();
    // Whether the rows are still the same as when the digest was computed.
    bool IsInit() const { return Digest() == configName; }

protected:
    IConfig() = default;

    static std::string GetTxLocalizeTerm(std::string_view tableName, std::string_view str);
    // `pattern` is filled with the table's name and the key.
    [[noreturn]] void Refuse(std::string_view pattern, std::string_view key) const;
    [[noreturn]] void Refuse(std::string_view pattern, int key) const {
        Refuse(pattern, std::to_string(key));
    }

private:
    void AddRow(const CsvParser& text);
    void AddKey();
    std::string Digest() const;

    const TableClass* tableClass = nullptr;
    std::unique_ptr<std::byte[]> rows;
    int rowCount = 0;
    bool isChanged = false;
    KeyIndex index;
};

}  // namespace vobrk
