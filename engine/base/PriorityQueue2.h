#pragma once
#include <stdexcept>
#include <utility>
#include <vector>

namespace vobrk {

// A heap whose steps are fixed, and with them the order in which equal items leave: standard libraries differ
// in that, and the simulation must not. compare(a, b) < 0 puts a first. It may depend on the time, as long as
// the order of the waiting items doesn't.
template <class T, class Compare>
class PriorityQueue2 {
public:
    PriorityQueue2(Compare compare, int capacity) : compare(std::move(compare)) { heap.reserve(capacity); }

    int Count() const { return static_cast<int>(heap.size()); }

    void Enqueue(T item) {
        heap.push_back(std::move(item));
        for (size_t i = heap.size() - 1; i > 0;) {
            size_t parent = (i - 1) / 2;
            if (compare(heap[i], heap[parent]) >= 0) return;
            std::swap(heap[i], heap[parent]);
            i = parent;
        }
    }

    const T& Peek() const {
        if (heap.empty()) throw std::out_of_range("Queue is empty");
        return heap.front();
    }

    T Dequeue() {
        if (heap.empty()) throw std::out_of_range("Queue is empty");
        T first = std::move(heap.front());
        if (heap.size() > 1) heap.front() = std::move(heap.back());
        heap.pop_back();
        for (size_t i = 0;;) {
            size_t child = 2 * i + 1;
            if (child >= heap.size()) break;
            if (child + 1 < heap.size() && compare(heap[child + 1], heap[child]) < 0) child++;
            if (compare(heap[i], heap[child]) <= 0) break;
            std::swap(heap[i], heap[child]);
            i = child;
        }
        return first;
    }

    void Clear() { heap.clear(); }

private:
    Compare compare;
    std::vector<T> heap;
};

}  // namespace vobrk
