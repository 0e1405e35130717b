#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/base/Ref.h"

namespace vobrk {

// Objects that are called again and again: by number, and those of one number in the order of adding. Who
// rests leaves the list: thousands do, and to look at each of them takes longer than all that is to be done.
template <class T>
class Turns {
public:
    // From the next call on.
    void Add(T& one, int32_t number) { coming.push_back({&one, number}); }

    // `work` answers whether the object stays.
    template <class Work>
    void Call(Work work) {
        TakeIn();
        size_t kept = 0;
        for (size_t i = 0; i < now.size(); i++) {
            if (i + 2 < now.size()) Fetch(now[i + 2].one.Get());
            const Turn turn = now[i];
            T* one = turn.one.Get();
            if (one && work(*one) && turn.one) now[kept++] = turn;
        }
        now.erase(now.begin() + static_cast<ptrdiff_t>(kept), now.end());
    }

private:
    struct Turn {
        Ref<T> one;
        int32_t number = 0;
    };

    // They lie far apart in memory. Asked for ahead, they arrive while others work.
    static void Fetch(const T* one) {
        constexpr int lines = 5, lineSize = 64;
        for (int i = 0; one && i < lines; i++) {
            __builtin_prefetch(reinterpret_cast<const char*>(one) + i * lineSize);
        }
    }

    void TakeIn() {
        if (coming.empty()) return;
        std::ranges::stable_sort(coming, {}, &Turn::number);
        size_t here = now.size(), left = coming.size();
        now.resize(here + left);
        for (size_t i = now.size(); left > 0;) {
            const bool isLater = here > 0 && now[here - 1].number > coming[left - 1].number;
            now[--i] = isLater ? now[--here] : coming[--left];
        }
        coming.clear();
    }

    std::vector<Turn> now, coming;
};

}  // namespace vobrk
