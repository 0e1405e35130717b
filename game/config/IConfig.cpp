#include "game/config/IConfig.h"

#include <stdexcept>

#include "engine/assets/Localisation.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "game/config/CsvParser.h"
#include "game/config/ReadStringTool.h"
#include "game/config/TableClass.h"

namespace vobrk {

std::unique_ptr<IConfig> IConfig::Read(const TableClass& tableClass, std::string_view text) {
    int count = 0;
    for (CsvParser parser(text); parser.NextRow();) count++;

    std::unique_ptr<IConfig> table = tableClass.make();
    table->tableClass = &tableClass;
    table->rows.reset(new std::byte[count * tableClass.rowSize]);
    table->index.Reserve(count);
    for (CsvParser parser(text); parser.NextRow();) table->AddRow(parser);
    return table;
}

IConfig::~IConfig() {
    for (int i = 0; i < rowCount; i++) tableClass->endRow(RowAt(i));
}

void* IConfig::RowAt(int i) const { return &rows[i * tableClass->rowSize]; }

void IConfig::AddRow(const CsvParser& text) {
    void* row = RowAt(rowCount);
    tableClass->makeRow(row);
    rowCount++;

    const auto& columns = tableClass->columns;
    const auto& cells = text.Cells();
    size_t i = 0;
    try {
        for (; i < columns.size(); i++) {
            if (i == cells.size()) throw std::runtime_error("the row ends before this column");
            columns[i].Visit(row,
                             [&]<class T>(T& value) { value = ReadStringTool::ReadString<T>(cells[i]); });
            if (i == 0) AddKey();
        }
    } catch (const std::exception& error) {
        throw std::runtime_error(
            Text("{0}.txt:{1}: {2}: {3}", tableClass->name, text.Line(), columns[i].name, error.what()));
    }
}

void IConfig::AddKey() {
    int row = rowCount - 1;
    tableClass->columns[0].Visit(RowAt(row), [&]<class Key>(const Key& key) {
        if constexpr (!std::is_same_v<Key, int>) {
            if (key == Key()) throw std::runtime_error("the key is empty");
        }
        if constexpr (std::is_same_v<Key, int> || std::is_same_v<Key, std::string>) {
            if (TryGetListIndex(key) >= 0) throw std::runtime_error(Text("the key {0} is there twice", key));
            index.Add(key, row);
        }
    });
}

int IConfig::TryGetListIndex(std::string_view key) const {
    return index.Find(key, [&](int row) { return *static_cast<std::string*>(RowAt(row)) == key; });
}

int IConfig::TryGetListIndex(int key) const {
    return index.Find(key, [&](int row) { return *static_cast<int*>(RowAt(row)) == key; });
}

void IConfig::CopyRow(int to, int from) {
    isChanged = true;
    const auto& columns = tableClass->columns;
    for (size_t i = 1; i < columns.size(); i++) {
        columns[i].Visit(RowAt(to), [&]<class T>(T& value) { value = columns[i].In<T>(RowAt(from)); });
    }
}

void IConfig::Init() {
    if (configName.empty()) configName = Digest();
}

std::string IConfig::Digest() const {
    StreamBuffer sb;
    for (int i = 0; i < rowCount; i++) {
        for (const Column& column : tableClass->columns) {
            column.Visit(RowAt(i), [&](const auto& value) { ReadStringTool::GetBytes(value, sb); });
        }
    }
    return Sha1({reinterpret_cast<const char*>(sb.GetBuffer().data()), size_t(sb.Length())});
}

std::string IConfig::GetTxLocalizeTerm(std::string_view tableName, std::string_view str) {
    if (str.empty()) return "";
    if (str.find('/') != str.npos) return Text("Config/{0}", str);
    return Text("Config/{0}/{1}", tableName, str);
}

std::string IConfig::Translate(const std::string& term) {
    return Localisation::Translate(term).value_or(term);
}

void IConfig::Refuse(std::string_view pattern, std::string_view key) const {
    throw std::runtime_error(fmt::vformat(pattern, fmt::make_format_args(tableClass->name, key)));
}

}  // namespace vobrk
