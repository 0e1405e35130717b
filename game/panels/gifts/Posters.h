#pragma once
#include <string>

// Posters lead to what they are about, and some sell it themselves.
namespace vobrk::Posters {

bool Leads(const std::string& poster);  // a key of LogInPosterConfig
void Follow(const std::string& poster);

}  // namespace vobrk::Posters
