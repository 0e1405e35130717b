#pragma once
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "game/config/ConfigManager.h"
#include "game/config/IConfig.h"

namespace vobrk {

// The type of a table's keys, found from the first word of its declaration. Rows with a list as key can be
// reached only by their place.
struct NoKey {};
constexpr size_t KeyKind(std::string_view declaration) {
    return declaration.starts_with("{ int ") ? 0 : declaration.starts_with("{ std::string ") ? 1 : 2;
}
template <size_t kind>
using KeyType = std::tuple_element_t<kind, std::tuple<int, std::string_view, NoKey>>;

// What every row can do.
template <class T>
struct RowOf {
    // The text to show for a value of a column whose name ends in _TxLocalize.
    std::string Translate(std::string_view str) const {
        return IConfig::Translate(T::GetTxLocalizeTerm(str));
    }
};

// A table class. Its rows live as long as the program, even after the table was loaded again, so callers may
// keep pointers to them. An empty cell reads as 0, false, or an empty text or list.
template <class T, class RowType, class Key>
class Table : public IConfig {
public:
    using Row = RowType;

    // The table in use; null before the first load.
    inline static T* Instance = nullptr;

    // Reads a new table from its text. If there is no error, puts it into use.
    static void LoadInstance(std::string_view csv) { ConfigManager::LoadInstance(T::Name, csv); }

    const Row* TryGet(Key key) const { return GetAt(IConfig::TryGetListIndex(key)); }
    const Row* Get(Key key) const {
        if (const Row* row = TryGet(key)) return row;
        Refuse("{0} {1} 找不到", key);
    }
    bool ContainsKey(Key key) const { return TryGet(key); }

    std::span<const Row> rowList() const { return {static_cast<const Row*>(RowAt(0)), size_t(NumRows())}; }
    const Row* GetAt(int i) const { return i >= 0 && i < NumRows() ? &rowList()[i] : nullptr; }
    int TryGetListIndex(Key key) const { return IConfig::TryGetListIndex(key); }
    int GetListIndex(Key key) const {
        int i = TryGetListIndex(key);
        if (i < 0) Refuse("{0} 不包含{1}", key);
        return i;
    }

    static std::string GetTxLocalizeTerm(std::string_view str) {
        return IConfig::GetTxLocalizeTerm(T::Name, str);
    }
};

// Declares a table class and its rows. The first column is the key. The others have the same order as the
// cells. A new column needs nothing more: the loader reads names and types from the text of the declaration.
// A new table also needs a place in ConfigMap.cpp and a text in content/tables.
//     CONFIG_TABLE(LoadingTipsConfig, {
//         int ID;
//         std::string Introduce_TxLocalize;
//     });
//
// These rules hold for all columns: Times are in ms, lengths and speeds in thousandths of a unit, chances and
// factors in thousandths. Several lists about the same things have the same order. Names ending in
// _TxLocalize are for localisation terms. Only the server uses some of the columns: it reads the same texts.
#define CONFIG_TABLE(name, ...)                                            \
    struct name;                                                           \
    struct name##Row : RowOf<name> __VA_ARGS__;                            \
    struct name : Table<name, name##Row, KeyType<KeyKind(#__VA_ARGS__)>> { \
        static constexpr std::string_view Name = #name;                    \
        static constexpr std::string_view Declaration = #__VA_ARGS__;      \
    }

// These mark columns that hold keys, for readers and for the check of all texts.
#define KEY_OF(table)          // of this table. One of PrefabInitConfig may also be an address, "^^…"
#define ITEM_OF(typeColumn)    // of an item in a run, of the type that the other column says
#define REWARD_OF(typeColumn)  // the same for rewards of the lobby

}  // namespace vobrk
