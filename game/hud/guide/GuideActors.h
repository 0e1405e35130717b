#pragma once
#include <string>

namespace vobrk {

// Somebody of the scene, by the row of its PropertyConfig, follows the player and fights for him from the
// next tick on; an empty tree is his own.
void SetAITree(const std::string& npcName, const std::string& aiTreePath);

}  // namespace vobrk
