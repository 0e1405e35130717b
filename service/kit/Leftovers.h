#pragma once
#include "service/Goods.h"
#include "service/kit/Registered.h"

// What players have reached and not taken when its day, week or event ends comes by letter, all in one.
namespace vobrk::Leftovers {

// Answers what is left of what is over, and forgets it: asked again, there is nothing.
using Left = Registered<class Lefts, std::vector<Goods::Good> (*)(Service&, const std::string& uid)>;

// To be called before anything begins anew, within a step.
void Send(Service& service, const std::string& uid);

}  // namespace vobrk::Leftovers
