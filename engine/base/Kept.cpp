#include "engine/base/Kept.h"

namespace vobrk {

namespace {
KeptBase* first = nullptr;  // constant-initialised, so it is there before any façade
}

KeptBase::KeptBase(Lifetime lifetime) : lifetime(lifetime), next(first) { first = this; }

KeptBase::~KeptBase() {
    for (KeptBase** link = &first; *link; link = &(*link)->next) {
        if (*link == this) {
            *link = next;
            return;
        }
    }
}

void KeptBase::End(Lifetime ended) {
    for (int shorter = static_cast<int>(Lifetime::Scene); shorter >= static_cast<int>(ended); shorter--) {
        for (KeptBase* kept = first; kept; kept = kept->next) {
            if (static_cast<int>(kept->lifetime) == shorter) kept->Drop();
        }
    }
}

}  // namespace vobrk
