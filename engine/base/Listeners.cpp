#include "engine/base/Listeners.h"

#include <algorithm>

namespace vobrk {

Listeners::Listeners() = default;
Listeners::Listeners(Listeners&&) noexcept = default;
Listeners& Listeners::operator=(Listeners&&) noexcept = default;
Listeners::~Listeners() = default;

void Listeners::Add(Delegate listener) {
    if (entries.size() == entries.capacity()) DropGone();  // it may never be raised, which would drop them
    entries.push_back(std::make_unique<Entry>(std::move(listener)));
}

void Listeners::Remove(const Delegate& listener) {
    for (auto& entry : entries) {
        if (entry->removed || !(entry->listener == listener)) continue;
        entry->removed = true;
        return DropRemoved();
    }
}

void Listeners::Clear() {
    for (auto& entry : entries) entry->removed = true;
    DropRemoved();
}

bool Listeners::IsEmpty() const {
    return std::all_of(entries.begin(), entries.end(), [](auto& entry) { return entry->removed; });
}

int Listeners::Count() const {
    return static_cast<int>(std::count_if(entries.begin(), entries.end(), [](auto& entry) {
        return !entry->removed && entry->listener.CanCall();
    }));
}

void Listeners::DropGone() {
    for (auto& entry : entries) entry->removed |= !entry->listener.CanCall();
    DropRemoved();
}

void Listeners::DropRemoved() {
    stale = walks > 0;
    if (!stale) std::erase_if(entries, [](auto& entry) { return entry->removed; });
}

}  // namespace vobrk
