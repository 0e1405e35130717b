#include "service/kit/Ladder.h"

#include <algorithm>
#include <numeric>

#include "game/protocol/ApiMessage.h"
#include "service/kit/Periods.h"

namespace vobrk::Ladder {

Place Of(Service& service, const std::string& uid, const std::string& name, const std::vector<int>& needs) {
    Place place{0, Periods::Number(service, uid, name + " experience", Periods::Ever)};
    for (int need : needs) {
        if (place.exp < need) break;
        place.exp -= need;
        place.level++;
    }
    return place;
}

void Gain(Service& service, const std::string& uid, const std::string& name, int exp) {
    Periods::Add(service, uid, name + " experience", Periods::Ever, std::max(exp, 0));
}

void Climb(Service& service, const std::string& uid, const std::string& name, const std::vector<int>& needs,
           int levels) {
    const int level = Of(service, uid, name, needs).level;
    if (levels < 1 || levels > std::ssize(needs) - level) throw Refused{ApiMessage::WrongRequest};
    const auto next = needs.begin() + level;
    Gain(service, uid, name, std::accumulate(next, next + levels, 0));
}

}  // namespace vobrk::Ladder
