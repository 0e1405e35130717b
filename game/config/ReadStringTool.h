#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Protocol16.h"
#include "engine/base/Utf8.h"

namespace vobrk {

// Turns cells of a table's text into values, and values into the bytes of which its digest is computed.
class ReadStringTool {
public:
    // An empty cell is 0, false, or an empty text or list. Throws if the cell doesn't fit the type.
    template <class T>
    static T ReadString(std::string_view cell) {
        if (cell.empty()) return T();
        if constexpr (IsList<T>) {
            return ReadList<T>(cell);
        } else {
            return ReadElement<T>(cell);
        }
    }

    // An empty text is written as "no text", but inside a list as an empty one. Cells can't express the
    // difference, so only these two occur.
    template <class T>
    static void GetBytes(const T& value, StreamBuffer& sb) {
        if constexpr (IsList<T>) {
            Protocol16::SerializeInteger(sb, static_cast<int>(value.size()));
            for (const auto& element : value) WriteElement(element, sb);
        } else if constexpr (std::is_same_v<T, std::string>) {
            value.empty() ? Protocol16::SerializeShort(sb, -1) : Protocol16::SerializeString(sb, value);
        } else {
            WriteElement(value, sb);
        }
    }

private:
    template <class T>
    static constexpr bool IsList = !std::is_arithmetic_v<T> && !std::is_same_v<T, std::string>;

    template <class List>
    static List ReadList(std::string_view cell) {
        List list;
        list.reserve(std::count(cell.begin(), cell.end(), ';') + 1);
        for (size_t start = 0, end = 0; end != cell.npos; start = end + 1) {
            end = cell.find(';', start);
            list.push_back(ReadElement<typename List::value_type>(cell.substr(start, end - start)));
        }
        return list;
    }

    template <class T>
    static T ReadElement(std::string_view text) {
        if constexpr (std::is_same_v<T, int>) {
            return BaseTypeTranslate::ToInt(text);
        } else if constexpr (std::is_same_v<T, int64_t>) {
            return BaseTypeTranslate::ToLong(text);
        } else if constexpr (std::is_same_v<T, float>) {
            return BaseTypeTranslate::ToFloat(text);
        } else if constexpr (std::is_same_v<T, uint8_t>) {
            return BaseTypeTranslate::ToByte(text);
        } else if constexpr (std::is_same_v<T, bool>) {
            return BaseTypeTranslate::ToBool(text);
        } else {
            static_assert(std::is_same_v<T, std::string>);
            if (!IsUtf8(text)) throw std::runtime_error("the text is not UTF-8");
            return std::string(text);
        }
    }

    static void WriteElement(int value, StreamBuffer& sb) { Protocol16::SerializeInteger(sb, value); }
    static void WriteElement(int64_t value, StreamBuffer& sb) { Protocol16::SerializeLong(sb, value); }
    static void WriteElement(float value, StreamBuffer& sb) { Protocol16::SerializeFloat(sb, value); }
    static void WriteElement(uint8_t value, StreamBuffer& sb) { Protocol16::SerializeByte(sb, value); }
    static void WriteElement(bool value, StreamBuffer& sb) { Protocol16::SerializeBoolean(sb, value); }
    static void WriteElement(const std::string& value, StreamBuffer& sb) {
        Protocol16::SerializeString(sb, value);
    }
};

}  // namespace vobrk
