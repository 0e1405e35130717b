#pragma once
#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

// Reads a table's text row by row. Cells are separated by "$" and may be quoted: "a $ b". Inside quotes ""
// stands for a quotation mark, and a line end belongs to the cell, as CR LF. There are no headers or
// comments, and spaces are kept. The parser accepts every text; wrong quoting gives odd rows.
class CsvParser {
public:
    explicit CsvParser(std::string_view text);

    // Goes to the next row. Returns false at the end.
    bool NextRow();

    // The row's cells, valid until the next row is read. An empty line has no cells.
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
    std::deque<std::string> unquoted;  // texts of this row's quoted cells
};

}  // namespace vobrk
