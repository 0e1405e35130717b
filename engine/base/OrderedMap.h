#pragma once
#include <functional>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace vobrk {

// Items are found by hash, but walked in the order of adding: whatever decides a result or fills a message
// must come in the same order everywhere, which no hash gives. Adding and removing leave iterators to other
// items valid.
template <class Item, class KeyOf>
class OrderedItems {
public:
    using key_type = std::remove_cvref_t<std::invoke_result_t<KeyOf, const Item&>>;
    using value_type = Item;
    using iterator = typename std::list<Item>::iterator;
    using const_iterator = typename std::list<Item>::const_iterator;

    OrderedItems() = default;
    OrderedItems(std::initializer_list<Item> list) {
        for (const Item& item : list) insert(item);
    }
    OrderedItems(const OrderedItems& other) {
        for (const Item& item : other) insert(item);
    }
    OrderedItems(OrderedItems&& other) { swap(other); }
    OrderedItems& operator=(OrderedItems other) {
        swap(other);
        return *this;
    }

    iterator begin() { return items.begin(); }
    iterator end() { return items.end(); }
    const_iterator begin() const { return items.begin(); }
    const_iterator end() const { return items.end(); }
    size_t size() const { return items.size(); }
    bool empty() const { return items.empty(); }
    void clear() {
        items.clear();
        places.clear();
    }

    iterator find(const key_type& key) {
        auto place = places.find(key);
        return place == places.end() ? items.end() : place->second;
    }
    const_iterator find(const key_type& key) const { return const_cast<OrderedItems*>(this)->find(key); }
    bool contains(const key_type& key) const { return places.contains(key); }

    // False, and nothing changed, when the key is there already.
    std::pair<iterator, bool> insert(Item item) {
        auto [place, isNew] = places.try_emplace(KeyOf()(item));
        if (isNew) place->second = items.insert(items.end(), std::move(item));
        return {place->second, isNew};
    }

    size_t erase(const key_type& key) {
        auto place = places.find(key);
        if (place == places.end()) return 0;
        auto item = place->second;  // the key may be a reference into it
        places.erase(place);
        items.erase(item);
        return 1;
    }
    iterator erase(iterator item) {
        places.erase(KeyOf()(*item));
        return items.erase(item);
    }

    bool operator==(const OrderedItems& other) const { return items == other.items; }

private:
    void swap(OrderedItems& other) {
        items.swap(other.items);
        places.swap(other.places);
    }

    std::list<Item> items;
    std::unordered_map<key_type, iterator> places;
};

template <class T>
using OrderedSet = OrderedItems<T, std::identity>;

struct FirstOfPair {
    const auto& operator()(const auto& pair) const { return pair.first; }
};

template <class Key, class T>
class OrderedMap : public OrderedItems<std::pair<const Key, T>, FirstOfPair> {
public:
    using mapped_type = T;
    using OrderedItems<std::pair<const Key, T>, FirstOfPair>::OrderedItems;

    T& operator[](const Key& key) {
        auto item = this->find(key);
        if (item == this->end()) item = this->insert({key, T()}).first;
        return item->second;
    }
    T& at(const Key& key) { return const_cast<T&>(std::as_const(*this).at(key)); }
    const T& at(const Key& key) const {
        auto item = this->find(key);
        if (item == this->end()) throw std::out_of_range("key not in the map");
        return item->second;
    }
};

}  // namespace vobrk
