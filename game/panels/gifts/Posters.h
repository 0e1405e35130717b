#pragma once
#include <string>

// Most posters lead to the panel they are about. Some sell a pack themselves.
namespace vobrk::Posters {

bool Leads(const std::string& poster);  // a key of LogInPosterConfig
void Follow(const std::string& poster);

}  // namespace vobrk::Posters
