#pragma once
#include <functional>
#include <set>
#include <stdexcept>

namespace vobrk {

// A sorted queue: no two items may compare equal. PriorityQueue2 takes equal ones.
// compare(a, b) < 0 puts a first.
template <class T>
class PriorityQueue1 {
public:
    explicit PriorityQueue1(std::function<int(const T&, const T&)> compare)
        : items([compare](const T& a, const T& b) { return compare(a, b) < 0; }) {}

    int Count() const { return static_cast<int>(items.size()); }
    void Enqueue(const T& item) {
        if (!items.insert(item).second) throw std::invalid_argument("an equal item is queued already");
    }
    const T& Peek() const {
        if (items.empty()) throw std::out_of_range("Queue is empty");
        return *items.begin();
    }
    T Dequeue() {
        const T first = Peek();
        items.erase(items.begin());
        return first;
    }

private:
    std::set<T, std::function<bool(const T&, const T&)>> items;
};

}  // namespace vobrk
