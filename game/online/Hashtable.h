#pragma once
#include <compare>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace vobrk {

struct Value;

// Properties of rooms and players, and the parameters of operations. Standard keys are
// bytes, the game's own are texts.
class Hashtable {
public:
    struct Key {
        Key(uint8_t code) : code(code) {}
        Key(std::string name) : name(std::move(name)) {}
        Key(const char* name) : name(name) {}
        auto operator<=>(const Key&) const = default;

        int code = -1;     // of a standard key
        std::string name;  // of one of the game's
    };

    // What copies, compares or destroys all kinds of values is compiled once, in Hashtable.cpp.
    Hashtable();
    Hashtable(const Hashtable& other);
    Hashtable(Hashtable&& other) noexcept;
    Hashtable& operator=(const Hashtable& other);
    Hashtable& operator=(Hashtable&& other) noexcept;
    ~Hashtable();
    Hashtable(std::initializer_list<std::pair<const Key, Value>> entries);

    Value& operator[](const Key& key);
    const Value& operator[](const Key& key) const;  // null for a missing key
    bool Contains(const Key& key) const { return entries.contains(key); }
    void Remove(const Key& key);

    // The value when there is one of this very type: what others wrote may be of any.
    template <class T>
    const T* Find(const Key& key) const;
    template <class T>
    T Get(const Key& key, T otherwise) const {
        const T* value = Find<T>(key);
        return value ? *value : otherwise;
    }

    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    size_t size() const { return entries.size(); }
    bool operator==(const Hashtable& other) const;

private:
    std::map<Key, Value> entries;
};

// What can travel; a new one is null.
struct Value : std::variant<std::monostate, bool, uint8_t, int16_t, int32_t, int64_t, std::string,
                            std::vector<uint8_t>, std::vector<int32_t>, std::vector<std::string>, Hashtable> {
    using variant::variant;
    Value();
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();
    bool IsNull() const { return index() == 0; }
};

template <class T>
const T* Hashtable::Find(const Key& key) const {
    auto entry = entries.find(key);
    return entry == entries.end() ? nullptr : std::get_if<T>(&entry->second);
}

}  // namespace vobrk
