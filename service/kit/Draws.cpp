#include "service/kit/Draws.h"

#include <algorithm>

#include "game/core/Probability.h"
#include "game/protocol/ApiMessage.h"
#include "service/Goods.h"
#include "service/kit/Periods.h"

namespace vobrk::Draws {

size_t Pick(const std::vector<int>& weights) {
    return static_cast<size_t>(Utils::CalculateProbability(weights, -1, Goods::DrawNumber));
}

size_t Pick(Service& service, const std::string& uid, const std::string& name,
            const std::vector<int>& weights, int every, size_t least) {
    const std::string poor = name + " in vain";
    const bool isSure = Periods::Add(service, uid, poor, Periods::Ever) >= every;
    std::vector<int> allowed = weights;
    if (isSure) std::fill_n(allowed.begin(), std::min(least, allowed.size()), 0);
    const size_t place = Pick(allowed);
    if (place >= least) Periods::SetNumber(service, uid, poor, Periods::Ever, 0);
    return place;
}

int LeftUntilSure(Service& service, const std::string& uid, const std::string& name, int every) {
    const int64_t inVain = Periods::Number(service, uid, name + " in vain", Periods::Ever);
    return static_cast<int>(std::max<int64_t>(1, every - inVain));
}

int Gathered(Service& service, const std::string& uid, const std::string& name) {
    return static_cast<int>(Periods::Number(service, uid, name + " gathered", Periods::Ever));
}

void Gather(Service& service, const std::string& uid, const std::string& name, int num) {
    Periods::Add(service, uid, name + " gathered", Periods::Ever, num);
}

void TakeGift(Service& service, const std::string& uid, const std::string& name, int needed) {
    if (needed <= 0 || Gathered(service, uid, name) < needed) throw Refused{ApiMessage::NotReached};
    Gather(service, uid, name, -needed);
}

}  // namespace vobrk::Draws
