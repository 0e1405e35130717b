#pragma once
#include <vector>

#include "service/Service.h"

// Random draws, and what is certain after a number of them.
namespace vobrk::Draws {

// Returns a random place among these weights.
size_t Pick(const std::vector<int>& weights);

// The same, with a promise: each `every` draws of this name bring at least one of the places from `least` on.
size_t Pick(Service& service, const std::string& uid, const std::string& name,
            const std::vector<int>& weights, int every, size_t least);
int LeftUntilSure(Service& service, const std::string& uid, const std::string& name, int every);

// Draws, points or anything else that adds up until it brings a gift. The gift subtracts what it needed.
int Gathered(Service& service, const std::string& uid, const std::string& name);
void Gather(Service& service, const std::string& uid, const std::string& name, int num);
void TakeGift(Service& service, const std::string& uid, const std::string& name, int needed);  // or refuses

}  // namespace vobrk::Draws
