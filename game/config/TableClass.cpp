#include "game/config/TableClass.h"

#include <stdexcept>

#include "engine/base/DeclarationReader.h"
#include "engine/base/Text.h"

namespace vobrk {

namespace {

struct SpelledType {
    std::string_view spelling;
    Column::Type type;
    size_t size, alignment;
};

template <class T>
constexpr SpelledType Spelled(std::string_view spelling, Column::Type type) {
    return {spelling, type, sizeof(T), alignof(T)};
}

constexpr SpelledType Types[] = {
    Spelled<int>("int ", Column::Type::Int),
    Spelled<int64_t>("int64_t ", Column::Type::Long),
    Spelled<float>("float ", Column::Type::Float),
    Spelled<uint8_t>("uint8_t ", Column::Type::Byte),
    Spelled<bool>("bool ", Column::Type::Bool),
    Spelled<std::string>("std::string ", Column::Type::Text),
    Spelled<std::vector<int>>("std::vector<int> ", Column::Type::Ints),
    Spelled<std::vector<int64_t>>("std::vector<int64_t> ", Column::Type::Longs),
    Spelled<std::vector<float>>("std::vector<float> ", Column::Type::Floats),
    Spelled<std::vector<uint8_t>>("std::vector<uint8_t> ", Column::Type::Bytes),
    Spelled<std::vector<bool>>("std::vector<bool> ", Column::Type::Bools),
    Spelled<std::vector<std::string>>("std::vector<std::string> ", Column::Type::Texts),
};

const SpelledType& TakeType(DeclarationReader& reader) {
    for (const SpelledType& type : Types) {
        if (reader.Take(type.spelling)) return type;
    }
    throw std::logic_error(Text("no column type: {0}", reader.Left()));
}

}  // namespace

const Column* TableClass::FindColumn(std::string_view columnName) const {
    for (const Column& column : columns) {
        if (column.name == columnName) return &column;
    }
    return nullptr;
}

std::vector<Column> TableClass::ReadColumns(std::string_view declaration, size_t rowSize) {
    std::vector<Column> columns;
    size_t end = 0, rowAlignment = 1;
    DeclarationReader reader(declaration);
    reader.Take("{ ");
    while (!reader.Take("}")) {
        Column::Keys keys = reader.Take("KEY_OF(")      ? Column::Keys::OfTable
                            : reader.Take("ITEM_OF(")   ? Column::Keys::OfItem
                            : reader.Take("REWARD_OF(") ? Column::Keys::OfReward
                                                        : Column::Keys::None;
        std::string_view keysOf;
        if (keys != Column::Keys::None) {
            keysOf = reader.TakeUntil(")");
            reader.Take(") ");
        }
        const SpelledType& type = TakeType(reader);
        do {
            size_t offset = DeclarationReader::RoundUp(end, type.alignment);
            columns.push_back({reader.TakeUntil(",;"), keys, keysOf, type.type, offset});
            end = offset + type.size;
        } while (reader.Take(", "));
        reader.Take("; ");
        rowAlignment = std::max(rowAlignment, type.alignment);
    }
    if (DeclarationReader::RoundUp(end, rowAlignment) != rowSize)
        throw std::logic_error(Text("columns misread: {0}", declaration));
    return columns;
}

}  // namespace vobrk
