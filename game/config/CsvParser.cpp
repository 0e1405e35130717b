#include "game/config/CsvParser.h"

namespace vobrk {

CsvParser::CsvParser(std::string_view text) : text(text) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(byteOrderMark)) at = byteOrderMark.size();
}

bool CsvParser::NextRow() {
    cells.clear();
    unquoted.clear();
    line = nextLine;
    if (at == text.size()) return false;
    if (AtLineEnd()) {
        SkipLineEnd();
        return true;
    }
    while (true) {
        cells.push_back(at < text.size() && text[at] == '"' ? QuotedCell() : PlainCell());
        if (at == text.size()) return true;
        if (AtLineEnd()) {
            SkipLineEnd();
            return true;
        }
        at++;  // the separator
    }
}

std::string_view CsvParser::PlainCell() {
    size_t start = at;
    while (at < text.size() && text[at] != '$' && !AtLineEnd()) at++;
    return text.substr(start, at - start);
}

std::string_view CsvParser::QuotedCell() {
    std::string& cell = unquoted.emplace_back();
    at++;
    while (at < text.size()) {
        if (AtLineEnd()) {
            SkipLineEnd();
            cell += "\r\n";
            if (at == text.size()) return cell;
        } else if (text[at] != '"') {
            cell += text[at++];
        } else {
            at++;
            if (at == text.size() || text[at] == '$' || AtLineEnd()) return cell;
            cell += text[at++];  // the second of two quotation marks, or a stray character: quoting goes on
        }
    }
    cell += "\r\n";  // an unclosed quote also contains the end of the text, as one more line end
    return cell;
}

void CsvParser::SkipLineEnd() {
    bool isPair = text.substr(at).starts_with("\r\n");
    at += isPair ? 2 : 1;
    nextLine++;
}

}  // namespace vobrk
