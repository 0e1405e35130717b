#include "game/online/Hashtable.h"

namespace vobrk {

Hashtable::Hashtable() = default;
Hashtable::Hashtable(const Hashtable& other) = default;
Hashtable::Hashtable(Hashtable&& other) noexcept = default;
Hashtable& Hashtable::operator=(const Hashtable& other) = default;
Hashtable& Hashtable::operator=(Hashtable&& other) noexcept = default;
Hashtable::~Hashtable() = default;
Hashtable::Hashtable(std::initializer_list<std::pair<const Key, Value>> entries) : entries(entries) {}

Value& Hashtable::operator[](const Key& key) { return entries[key]; }
const Value& Hashtable::operator[](const Key& key) const {
    static const Value null;
    auto entry = entries.find(key);
    return entry == entries.end() ? null : entry->second;
}
void Hashtable::Remove(const Key& key) { entries.erase(key); }
bool Hashtable::operator==(const Hashtable& other) const { return entries == other.entries; }

Value::Value() = default;
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

}  // namespace vobrk
