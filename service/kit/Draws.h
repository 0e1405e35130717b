#pragma once
#include <vector>

#include "service/Service.h"

// Chance, and what players can be sure of.
namespace vobrk::Draws {

// A place among these weights, by the service's own chance.
size_t Pick(const std::vector<int>& weights);

// The same, with a promise: each `every` draws of this name bring at least one of the places from `least` on.
size_t Pick(Service& service, const std::string& uid, const std::string& name,
            const std::vector<int>& weights, int every, size_t least);
int LeftUntilSure(Service& service, const std::string& uid, const std::string& name, int every);

// Draws, points or whatever else adds up until it brings a gift. That takes as much off again.
int Gathered(Service& service, const std::string& uid, const std::string& name);
void Gather(Service& service, const std::string& uid, const std::string& name, int num);
void TakeGift(Service& service, const std::string& uid, const std::string& name, int needed);  // or refuses

}  // namespace vobrk::Draws
