#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace vobrk {

// One value of a strict JSON text. It knows its line, so that messages about it can say where it is:
// "Slime.prefab:12: …". Keys keep their order and can't repeat.
class Json {
public:
    enum class Kind { Null, Bool, Whole, Fraction, Text, List, Object };
    using Field = std::pair<std::string, Json>;

    // Throws std::runtime_error with name and line. `name` is what messages call the text.
    static Json Parse(std::string_view text, const std::string& name);

    bool Is(Kind wanted) const { return kind == wanted; }

    // Each fails with the place when the value is of another kind.
    bool Bool() const;
    int64_t Whole() const;
    double Number() const;
    const std::string& Text() const;
    const std::vector<Json>& Items() const;
    const std::vector<Field>& Fields() const;

    const Json* Find(std::string_view key) const;
    const Json& operator[](std::string_view key) const;  // fails when there is no such key

    std::string Place() const;  // "name:line"
    [[noreturn]] void Fail(const std::string& what) const;

private:
    friend class JsonBuilder;

    Kind kind = Kind::Null;
    int line = 0;
    int64_t whole = 0;
    double fraction = 0;
    std::string text;
    std::vector<Json> items;
    std::vector<Field> fields;
    std::shared_ptr<const std::string> source;
};

}  // namespace vobrk
