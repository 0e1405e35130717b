// Shows and changes rows of the design tables by the names of their columns.
//     row TABLE                               the keys of all rows
//     row TABLE columns                       the names of all columns
//     row TABLE KEY                           what a row says
//     row TABLE KEY [like OTHER] Column=value …   changes it; one that isn't there yet is added, behind OTHER as
//                                             its copy, else at the end
//     row TABLE KEY delete
#include <algorithm>
#include <fstream>
#include <iostream>
#include <iterator>
#include <span>

#include "engine/base/Text.h"
#include "game/config/ConfigMap.h"
#include "game/config/CsvParser.h"

using namespace vobrk;

namespace {

using Row = std::vector<std::string>;

class File {
public:
    explicit File(const std::string& table) : path(Text("content/tables/{0}.txt", table)) {
        const auto& all = ConfigMap::list();
        const auto found = std::ranges::find(all, table, &TableClass::name);
        if (found == all.end()) throw std::runtime_error(Text("there is no table {0}", table));
        columns = &found->columns;
        std::ifstream file(path, std::ios::binary);
        const std::string text{std::istreambuf_iterator<char>(file), {}};
        for (CsvParser parser(text); parser.NextRow();) {
            rows.emplace_back(parser.Cells().begin(), parser.Cells().end()).resize(columns->size());
        }
    }

    void Write() const {
        std::ofstream file(path, std::ios::binary);
        for (const Row& row : rows) file << Line(row) << "\n";
        if (!file.flush()) throw std::runtime_error(Text("{0} can't be written", path));
    }

    static std::string Line(const Row& row) {
        std::string line;
        for (const std::string& cell : row) {
            if (&cell != &row.front()) line += '$';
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

    std::vector<Row>::iterator Find(const std::string& key) {
        return std::ranges::find(rows, key, [](const Row& row) -> auto& { return row.front(); });
    }
    std::vector<Row>::iterator Get(const std::string& key) {
        const auto row = Find(key);
        if (row == rows.end()) throw std::runtime_error(Text("{0} has no row {1}", path, key));
        return row;
    }

    void Set(Row& row, const std::string& change) const {
        const size_t equals = change.find('=');
        const auto column = std::ranges::find(*columns, change.substr(0, equals), &Column::name);
        if (equals == change.npos || column == columns->end())
            throw std::runtime_error(Text("{0}: no Column=value", change));
        row[column - columns->begin()] = change.substr(equals + 1);
    }

    const std::vector<Column>* columns;
    std::vector<Row> rows;

private:
    std::string path;
};

void Change(File& file, const std::string& key, std::span<const std::string> changes) {
    auto row = file.Find(key);
    Row changed = row == file.rows.end() ? Row(file.columns->size()) : *row;
    auto place = file.rows.end();
    if (changes.size() >= 2 && changes[0] == "like") {
        place = file.Get(changes[1]);
        changed = *place++;
        changes = changes.subspan(2);
    }
    changed.front() = key;
    for (const std::string& change : changes) file.Set(changed, change);
    std::cout << File::Line(changed) << "\n";
    if (row == file.rows.end()) {
        file.rows.insert(place, changed);
    } else {
        *row = changed;
    }
    file.Write();
}

void Run(const std::vector<std::string>& words) {
    if (words.empty()) throw std::runtime_error("row TABLE [KEY [like OTHER] [Column=value …]]");
    File file(words[0]);
    if (words.size() == 1) {
        for (const Row& row : file.rows) std::cout << row.front() << "\n";
    } else if (words[1] == "columns") {
        for (const Column& column : *file.columns) std::cout << column.name << "\n";
    } else if (words.size() == 2) {
        const Row& row = *file.Get(words[1]);
        for (size_t i = 0; i < row.size(); i++) {
            if (!row[i].empty()) std::cout << (*file.columns)[i].name << "=" << row[i] << "\n";
        }
    } else if (words[2] == "delete") {
        file.rows.erase(file.Get(words[1]));
        file.Write();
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
