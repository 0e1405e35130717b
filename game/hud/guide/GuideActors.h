#pragma once
#include <string>

namespace vobrk {

// From the next tick on, a person of the scene follows the player and fights on the same side. `npcName` is a
// row of PropertyConfig. An empty `aiTreePath` stands for the person's own tree.
void SetAITree(const std::string& npcName, const std::string& aiTreePath);

}  // namespace vobrk
