#pragma once
#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

// Reads a table's text row by row. Cells are separated by "$" and may be quoted: "a $ b", with "" for a
// quotation mark. A line end inside quotes belongs to the cell, as CR LF. There is no header, no comment and
// no trimming, and no text is refused: one with bad quoting gives odd rows.
class CsvParser {
public:
    explicit CsvParser(std::string_view text);

    // Goes on to the next row; false at the end.
    bool NextRow();

    // The row's cells, valid until the next one is read. An empty line has none.
    const std::vector<std::string_view>& Cells() const { return cells; }
    // The line on which the row begins, from 1.
    int Line() const { return line; }

private:
    std::string_view PlainCell();
    std::string_view QuotedCell();
    bool AtLineEnd() const { return text[at] == '\n' || text[at] == '\r'; }
    void SkipLineEnd();

    std::string_view text;
    size_t at = 0;
    int line = 0;
    int nextLine = 1;
    std::vector<std::string_view> cells;
    std::deque<std::string> unquoted;  // what quoted cells of this row say
};

}  // namespace vobrk
