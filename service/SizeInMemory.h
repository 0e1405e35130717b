#pragma once
#include "game/online/Hashtable.h"

namespace vobrk {

// How much memory a value takes. Small values take many times what they took in their packet.
//     SizeInMemory()(properties)
struct SizeInMemory {
    size_t operator()(const std::string& text) const { return sizeof text + text.size(); }
    size_t operator()(const Hashtable& table) const {
        constexpr size_t links = 48;  // of an entry to others, and of its block of memory
        size_t size = sizeof table;
        for (auto& [key, value] : table)
            size += links + (*this)(key.name) + std::visit(*this, static_cast<const Value::variant&>(value));
        return size;
    }
    template <class T>
    size_t operator()(const std::vector<T>& list) const {
        size_t size = sizeof(Value);
        for (const T& one : list) size += (*this)(one);
        return size;
    }
    template <class Number>
    size_t operator()(const Number&) const {
        return sizeof(Number);
    }
};

}  // namespace vobrk
