#include "game/protocol/MessageClass.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/DeclarationReader.h"
#include "engine/base/Text.h"

namespace vobrk {

namespace {

using Type = MessageClass::Field::Type;

struct SpelledType {
    std::string_view spelling;
    Type type;
    size_t size, alignment;
};

template <class T>
constexpr SpelledType Spelled(std::string_view spelling, Type type) {
    return {spelling, type, sizeof(T), alignof(T)};
}

constexpr SpelledType Types[] = {
    Spelled<bool>("bool", Type::Bool),
    Spelled<uint8_t>("uint8_t", Type::Byte),
    Spelled<int16_t>("int16_t", Type::Short),
    Spelled<int>("int", Type::Int),
    Spelled<int64_t>("int64_t", Type::Long),
    Spelled<BaseProtocol::String>("String", Type::String),
    Spelled<BaseProtocol::Secret>("Secret", Type::Secret),
    Spelled<BaseProtocol::Bytes>("Bytes", Type::Bytes),
    Spelled<BaseProtocol::Ints>("Ints", Type::Ints),
    Spelled<BaseProtocol::Longs>("Longs", Type::Longs),
    Spelled<BaseProtocol::Strings>("Strings", Type::Strings),
};

}  // namespace

std::vector<MessageClass>& MessageClass::Registered() {
    static std::vector<MessageClass> classes;
    return classes;
}

const std::vector<MessageClass>& MessageClass::All() {
    static const std::vector<MessageClass> all = Link();
    return all;
}

const MessageClass& MessageClass::Find(int code) {
    auto found = std::ranges::lower_bound(All(), code, {}, &MessageClass::code);
    if (found == All().end() || found->code != code)
        throw std::out_of_range(Text("no message with code {0}", code));
    return *found;
}

std::unique_ptr<BaseProtocol> MessageClass::CreateProtocol(int code) {
    const MessageClass& found = Find(code);
    if (!found.canArrive) throw std::out_of_range(Text("{0} can't arrive", found.name));
    return found.make();
}

std::vector<MessageClass> MessageClass::Link() {
    std::vector<MessageClass> all = std::move(Registered());
    std::ranges::sort(all, {}, &MessageClass::code);
    auto twice = std::ranges::adjacent_find(all, {}, &MessageClass::code);
    if (twice != all.end()) throw std::logic_error(Text("two messages with code {0}", twice->code));
    for (MessageClass& one : all) one.ReadFields(all);
    return all;
}

void MessageClass::ReadFields(const std::vector<MessageClass>& all) {
    size_t end = sizeof(BaseProtocol);
    DeclarationReader reader(declaration);
    reader.Take("{ ");
    while (!reader.Take("}")) {
        bool isList = reader.Take("std::vector<");
        std::string_view spelling = reader.TakeUntil("> ");
        reader.Take(">");
        reader.Take(" ");
        SpelledType type;
        const MessageClass* record = nullptr;
        if (auto simple = std::ranges::find(Types, spelling, &SpelledType::spelling);
            simple != std::end(Types)) {
            type = *simple;
        } else {
            auto nested = std::ranges::find(all, spelling, &MessageClass::name);
            if (nested == all.end()) throw std::logic_error(Text("{0}: no field type {1}", name, spelling));
            record = &*nested;
            type = isList ? Spelled<std::vector<int>>("", Type::Records)
                          : SpelledType{"", Type::Record, nested->size, alignof(BaseProtocol)};
        }
        do {
            size_t offset = DeclarationReader::RoundUp(end, type.alignment);
            std::string_view fieldName = reader.TakeUntil(",;");
            // A name that the language keeps for itself is declared with an underscore behind it.
            if (fieldName.ends_with('_')) fieldName.remove_suffix(1);
            fields.push_back({fieldName, type.type, offset, record});
            end = offset + type.size;
        } while (reader.Take(", "));
        reader.Take("; ");
    }
    if (DeclarationReader::RoundUp(end, alignof(BaseProtocol)) != size) {
        throw std::logic_error(Text("{0}: fields misread", name));
    }
}

}  // namespace vobrk
