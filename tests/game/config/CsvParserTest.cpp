#include "game/config/CsvParser.h"

#include <gtest/gtest.h>

using namespace vobrk;

namespace {

using Rows = std::vector<std::vector<std::string>>;

TEST(CsvParserTest, ReadsRowsOfCells) {
    struct {
        std::string_view text;
        Rows rows;
    } cases[] = {
        {"", {}},
        {"a", {{"a"}}},
        {"a$b\n", {{"a", "b"}}},
        {"$", {{"", ""}}},
        {"a$\n\n", {{"a", ""}, {}}},
        {"a\r\nb\rc\n\rd", {{"a"}, {"b"}, {"c"}, {}, {"d"}}},
        {" a $\tb", {{" a ", "\tb"}}},
        {"a\"b$\"\"$\"c$\"\"d\"", {{"a\"b", "", "c$\"d"}}},
        {"\"a\nb\r\nc\rd\"$e", {{"a\r\nb\r\nc\r\nd", "e"}}},
        {"\"a\"b$c\"$d", {{"ab$c", "d"}}},  // a stray character doesn't end the quoting
        {"x\n\"a$b\nc", {{"x"}, {"a$b\r\nc\r\n"}}},
        {"\"a\n", {{"a\r\n"}}},
        {"\xEF\xBB\xBF"
         "a",
         {{"a"}}},
    };
    for (auto& [text, rows] : cases) {
        Rows read;
        for (CsvParser parser(text); parser.NextRow();) {
            read.emplace_back(parser.Cells().begin(), parser.Cells().end());
        }
        EXPECT_EQ(read, rows) << text;
    }
}

}  // namespace
