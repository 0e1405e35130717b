// Shows and changes rows of the design tables by the names of their columns.
//     row TABLE                               the keys of all rows
//     row TABLE columns                       the names of all columns
//     row TABLE KEY                           what a row says
//     row TABLE KEY [like OTHER] Column=value …
//                                             changes it; one that isn't there yet is added, behind OTHER as
//                                             its copy, otherwise at the end
//     row TABLE KEY delete
//     row NAME like OTHER                     copies the rows of this name in all tables, also those of its
//                                             levels; where they name each other, so do the copies
#include <algorithm>
#include <fstream>
#include <iostream>
#include <iterator>
#include <ranges>
#include <span>

#include "engine/base/ReadFile.h"
#include "engine/base/Text.h"
#include "game/config/ConfigMap.h"
#include "game/config/CsvParser.h"

using namespace vobrk;

namespace {

using Words = std::vector<std::string>;

struct Row {
    Words cells;
    size_t line, end;  // where it stands in the file
};

// A table's text. What no change concerns stays as it was written.
class File {
public:
    explicit File(const TableClass& table)
        : columns(table.columns), path(Text("content/tables/{0}.txt", table.name)) {
        const std::string text = ReadFile(path).value_or("");
        lines = Split(text, '\n');
        if (lines.back().empty()) lines.pop_back();
        for (CsvParser parser(text); parser.NextRow();) {
            const size_t line = parser.Line() - 1;
            if (!rows.empty()) rows.back().end = line;
            rows.push_back({{parser.Cells().begin(), parser.Cells().end()}, line, lines.size()});
            rows.back().cells.resize(columns.size());
        }
    }

    static File Of(const std::string& table) {
        const auto& all = ConfigMap::list();
        const auto found = std::ranges::find(all, table, &TableClass::name);
        if (found == all.end()) throw std::runtime_error(Text("there is no table {0}", table));
        return File(*found);
    }

    const Row* Find(const std::string& key) const {
        const auto row = std::ranges::find(rows, key, [](const Row& one) { return one.cells.front(); });
        return row == rows.end() ? nullptr : &*row;
    }
    const Row& Get(const std::string& key) const {
        if (const Row* row = Find(key)) return *row;
        throw std::runtime_error(Text("{0} has no row {1}", path, key));
    }

    void Set(Words& cells, const std::string& change) const {
        const size_t equals = change.find('=');
        const auto column = std::ranges::find(columns, change.substr(0, equals), &Column::name);
        if (equals == change.npos || column == columns.end())
            throw std::runtime_error(Text("{0}: no Column=value", change));
        cells[column - columns.begin()] = change.substr(equals + 1);
    }

    // Puts a row, or nothing, in the place of these lines.
    void Replace(size_t line, size_t end, const Words& cells) {
        lines.erase(lines.begin() + line, lines.begin() + end);
        if (!cells.empty()) lines.insert(lines.begin() + line, Line(cells));
        std::ofstream file(path, std::ios::binary);
        for (const std::string& one : lines) file << one << "\n";
        if (!file.flush()) throw std::runtime_error(Text("{0} can't be written", path));
    }

    size_t End() const { return lines.size(); }

    void Show(const Words& cells) const {
        for (size_t i = 0; i < cells.size(); i++) {
            if (!cells[i].empty()) std::cout << columns[i].name << "=" << cells[i] << "\n";
        }
    }

    const std::vector<Column>& columns;
    const std::string path;
    std::vector<Row> rows;

private:
    // With all its empty cells: tables refuse a shorter row.
    static std::string Line(const Words& cells) {
        std::string line;
        for (const std::string& cell : cells) {
            if (&cell != &cells.front()) line += '$';
            if (cell.find_first_of("$\"\r\n") == cell.npos) {
                line += cell;
                continue;
            }
            line += '"';
            for (char c : cell) line.append(c == '"' ? 2 : 1, c);
            line += '"';
        }
        return line;
    }

    Words lines;
};

void Change(File& file, const std::string& key, std::span<const std::string> changes) {
    const Row* row = file.Find(key);
    Row changed = row ? *row : Row{Words(file.columns.size()), file.End(), file.End()};
    if (changes.size() >= 2 && changes[0] == "like") {
        const Row& other = file.Get(changes[1]);
        changed.cells = other.cells;
        if (!row) changed.line = changed.end = other.end;
        changes = changes.subspan(2);
    }
    changed.cells.front() = key;
    for (const std::string& change : changes) file.Set(changed.cells, change);
    file.Replace(changed.line, changed.end, changed.cells);
    file.Show(changed.cells);
}

// Lists of names count as well.
void Rename(Words& cells, const std::string& from, const std::string& to) {
    for (std::string& cell : cells) {
        Words names = Split(cell, ';');
        std::ranges::replace(names, from, to);
        cell = Join(names, ";");
    }
}

// The row of this name. Where there is none, those of its levels: PetWolf1, PetWolf2 …
std::vector<Row> RowsOf(const File& file, const std::string& name) {
    if (const Row* row = file.Find(name)) return {*row};
    std::vector<Row> levels;
    std::ranges::copy_if(file.rows, std::back_inserter(levels), [&](const Row& row) {
        const std::string& key = row.cells.front();
        return key.starts_with(name) && key.size() > name.size() &&
               key.find_first_not_of("0123456789", name.size()) == key.npos;
    });
    return levels;
}

void CopyAll(const std::string& name, const std::string& other) {
    std::vector<File> files;
    for (const TableClass& table : ConfigMap::list()) {
        if (table.columns.front().type != Column::Type::Text)
            continue;  // numbers mean something else in each
        File file(table);
        if (file.Find(name)) throw std::runtime_error(Text("{0} has a row {1} already", file.path, name));
        if (!RowsOf(file, other).empty()) files.push_back(std::move(file));
    }
    if (files.empty()) throw std::runtime_error(Text("no table has a row {0}", other));
    for (File& file : files) {
        std::vector<Row> copies = RowsOf(file, other);
        for (Row& copy : std::views::reverse(copies)) {
            const std::string level = copy.cells.front().substr(other.size());
            Rename(copy.cells, other, name);
            copy.cells.front() = name + level;
            file.Replace(copies.back().end, copies.back().end, copy.cells);
        }
        std::cout << file.path << "\n";
    }
}

void Run(const Words& words) {
    if (words.empty()) throw std::runtime_error("row TABLE [KEY [like OTHER] [Column=value …]]");
    if (words.size() == 3 && words[1] == "like") return CopyAll(words[0], words[2]);
    File file = File::Of(words[0]);
    if (words.size() == 1) {
        for (const Row& row : file.rows) std::cout << row.cells.front() << "\n";
    } else if (words[1] == "columns") {
        for (const Column& column : file.columns) std::cout << column.name << "\n";
    } else if (words.size() == 2) {
        file.Show(file.Get(words[1]).cells);
    } else if (words[2] == "delete") {
        const Row& row = file.Get(words[1]);
        file.Replace(row.line, row.end, {});
    } else {
        Change(file, words[1], std::span(words).subspan(2));
    }
}

}  // namespace

int main(int count, char** arguments) try {
    Run({arguments + 1, arguments + count});
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
