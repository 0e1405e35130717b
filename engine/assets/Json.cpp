#include "engine/assets/Json.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/Text.h"

namespace vobrk {

namespace {

// Feeds the parser and keeps count of how far it has read.
struct CountingReader {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    const char* at;
    const char** furthest;

    reference operator*() const { return *at; }
    CountingReader& operator++() {
        *furthest = ++at;
        return *this;
    }
    CountingReader operator++(int) {
        CountingReader before = *this;
        ++*this;
        return before;
    }
    bool operator==(const CountingReader& other) const { return at == other.at; }
    bool operator!=(const CountingReader& other) const { return at != other.at; }
};

}  // namespace

class JsonBuilder : public nlohmann::json_sax<nlohmann::json> {
public:
    JsonBuilder(std::string_view text, const std::string& name)
        : counted(text.data()), read(text.data()), source(std::make_shared<std::string>(name)) {}

    Json root;
    const char* counted;
    const char* read;
    int line = 1;

    bool null() override { return Add(Json::Kind::Null); }
    bool boolean(bool value) override {
        return Add(Json::Kind::Bool, [&](Json& json) { json.whole = value; });
    }
    bool number_integer(int64_t value) override {
        return Add(Json::Kind::Whole, [&](Json& json) { json.whole = value; });
    }
    bool number_unsigned(uint64_t value) override {
        if (value > INT64_MAX) Fail("number too large");
        return number_integer(static_cast<int64_t>(value));
    }
    bool number_float(double value, const std::string&) override {
        return Add(Json::Kind::Fraction, [&](Json& json) { json.fraction = value; });
    }
    bool string(std::string& value) override {
        return Add(Json::Kind::Text, [&](Json& json) { json.text = std::move(value); });
    }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return Open(Json::Kind::Object); }
    bool key(std::string& value) override {
        if (open.back()->Find(value)) Fail("key \"" + value + "\" stands twice");
        open.back()->fields.emplace_back(std::move(value), Json());
        return true;
    }
    bool end_object() override { return Close(); }
    bool start_array(size_t) override { return Open(Json::Kind::List); }
    bool end_array() override { return Close(); }
    bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) override {
        std::string what =
            error.what();  // "[json.exception.parse_error.101] parse error at line 1, column 2: …"
        size_t colon = what.find(": ");
        Fail(colon == what.npos ? what : what.substr(colon + 2));
    }

private:
    [[noreturn]] void Fail(const std::string& what) {
        Json here;
        here.line = Line();
        here.source = source;
        here.Fail(what);
    }

    // The reader may be one character past the current token.
    int Line() {
        if (read > counted) {
            line += static_cast<int>(std::count(counted, read - 1, '\n'));
            counted = read - 1;
        }
        return line;
    }

    bool Add(Json::Kind kind, auto&& fill) {
        Json* place = &root;
        if (!open.empty()) {
            Json& parent = *open.back();
            place =
                parent.kind == Json::Kind::List ? &parent.items.emplace_back() : &parent.fields.back().second;
        }
        place->kind = kind;
        place->line = Line();
        place->source = source;
        fill(*place);
        last = place;
        return true;
    }
    bool Add(Json::Kind kind) {
        return Add(kind, [](Json&) {});
    }
    bool Open(Json::Kind kind) {
        Add(kind);
        open.push_back(last);
        return true;
    }
    bool Close() {
        open.pop_back();
        return true;
    }

    std::shared_ptr<const std::string> source;
    std::vector<Json*> open;  // a value's place stays put while it is open: only its own lists grow
    Json* last = nullptr;
};

Json Json::Parse(std::string_view text, const std::string& name) {
    JsonBuilder builder(text, name);
    CountingReader begin{text.data(), &builder.read}, end{text.data() + text.size(), &builder.read};
    nlohmann::json::sax_parse(begin, end, &builder);
    return std::move(builder.root);
}

bool Json::Bool() const { return Is(Kind::Bool) ? whole != 0 : (Fail("true or false expected"), false); }

int64_t Json::Whole() const {
    if (!Is(Kind::Whole)) Fail("whole number expected");
    return whole;
}

double Json::Number() const {
    if (Is(Kind::Whole)) return static_cast<double>(whole);
    if (!Is(Kind::Fraction)) Fail("number expected");
    return fraction;
}

const std::string& Json::Text() const {
    if (!Is(Kind::Text)) Fail("text expected");
    return text;
}

const std::vector<Json>& Json::Items() const {
    if (!Is(Kind::List)) Fail("list expected");
    return items;
}

const std::vector<Json::Field>& Json::Fields() const {
    if (!Is(Kind::Object)) Fail("object expected");
    return fields;
}

const Json* Json::Find(std::string_view key) const {
    for (const Field& field : Fields()) {
        if (field.first == key) return &field.second;
    }
    return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
    const Json* found = Find(key);
    if (!found) Fail(vobrk::Text("\"{0}\" is missing", key));
    return *found;
}

std::string Json::Place() const { return vobrk::Text("{0}:{1}", source ? *source : "?", line); }

void Json::Fail(const std::string& what) const { throw std::runtime_error(Place() + ": " + what); }

}  // namespace vobrk
