#pragma once
#include <vector>

namespace vobrk {

// A ring of objects that are used again and again.
template <class T>
class GenericBufferWindow {
public:
    explicit GenericBufferWindow(int size) : buffer(size) {}

    int Size() const { return static_cast<int>(buffer.size()); }
    T& Current() { return buffer[currentIndex]; }
    T& Previous() { return buffer[(currentIndex + Size() - 1) % Size()]; }
    void MoveNext() { currentIndex = (currentIndex + 1) % Size(); }

private:
    std::vector<T> buffer;
    int currentIndex = 0;
};

// Keeps the last `loopCount` items, oldest first.
template <class T>
class LoopList {
public:
    explicit LoopList(int loopCount) : loopCount(loopCount) {}

    int Count() const { return static_cast<int>(list.size()); }
    void Add(T item) {
        if (Count() < loopCount) {
            list.push_back(std::move(item));
        } else {
            list[oldest] = std::move(item);
            oldest = (oldest + 1) % loopCount;
        }
    }
    T& operator[](int index) { return list[(oldest + index) % Count()]; }

private:
    int loopCount;
    int oldest = 0;
    std::vector<T> list;
};

}  // namespace vobrk
