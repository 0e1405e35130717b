#pragma once
#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/base/EnumName.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"

namespace vobrk::Utils {

template <class T>
bool ArrayContain(const std::vector<T>& array, const T& item) {
    return std::ranges::find(array, item) != array.end();
}

// The first that fits, or an empty T.
template <class T, class Predicate>
T ArrayFind(const std::vector<T>& array, Predicate fits) {
    auto place = std::ranges::find_if(array, fits);
    return place == array.end() ? T() : *place;
}

// Both in order, without repeats and without references to nothing (or to something destroyed).
template <class T>
std::vector<T> ArrayMerge(const std::vector<T>& a, const std::vector<T>& b) {
    std::vector<T> merged;
    for (const auto* array : {&a, &b}) {
        for (const T& item : *array) {
            if constexpr (std::is_constructible_v<bool, T> && !std::is_arithmetic_v<T> &&
                          !std::is_enum_v<T>) {
                if (!item) continue;
            }
            if (!ArrayContain(merged, item)) merged.push_back(item);
        }
    }
    return merged;
}

template <class T>
void ExtendList(std::vector<T>& list, size_t count) {
    if (list.size() < count) list.resize(count);
}

template <class Map>
auto GetDicValueArray(const Map& dic) {
    std::vector<typename Map::mapped_type> values;
    values.reserve(dic.size());
    for (const auto& [key, value] : dic) values.push_back(value);
    return values;
}

// Design data gives an array element by element (type 0) or as value and repeat count (type 1).
template <class T, class Convert>
auto ListConvertToArray(const std::vector<T>& list, int arrayType, Convert convert) {
    std::vector<decltype(convert(list[0]))> array;
    if (list.empty()) return array;
    if (arrayType == 1) {
        array.assign(static_cast<size_t>(list.at(1)), convert(list[0]));
    } else if (arrayType == 0) {
        for (const T& item : list) array.push_back(convert(item));
    } else {
        throw std::invalid_argument(Text("没有此arrayType {0}", arrayType));
    }
    return array;
}

// Whether both hold the same items, whatever their order and repeats.
template <class T>
bool ListEquals(const std::vector<T>& list1, const std::vector<T>& list2) {
    auto isIn = [](const std::vector<T>& list) {
        return [&](const T& item) { return ArrayContain(list, item); };
    };
    return std::ranges::all_of(list1, isIn(list2)) && std::ranges::all_of(list2, isIn(list1));
}

// Compared without regard to case.
template <class T>
T ToEnum(std::string_view name) {
    if (auto value = EnumFromName<T>(name)) return *value;
    throw std::invalid_argument(Text("{0} has no value {1}", TypeName<T>(), name));
}

// The item, or an empty T at and past the end.
template <class T>
T TryGetValue(const std::vector<T>& list, int index) {
    if (index < 0) throw std::out_of_range(Text("index {0}", index));
    return static_cast<size_t>(index) < list.size() ? list[static_cast<size_t>(index)] : T();
}

}  // namespace vobrk::Utils
