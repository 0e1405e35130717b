#pragma once
#include <string>

namespace vobrk {

struct NewHunterItemConfigRow;

// What the account has done for its next steps, and which of them it can take now.
namespace UIUtils {

bool IsNewHunterItemFinish(const NewHunterItemConfigRow& row);
bool IsCanLevelUpHunterLevel();  // whether all is done that the next rank asks for; never at the last one
bool CardIsCanLevelUp();         // whether some card can, with the materials there are

// The packages that everybody has a share in.
int GetCardPackageLevel(const std::string& cardPackageId);  // -1: the account has none of it
bool CanCardBoxLevelUp();                                   // whether some package can, with the money

}  // namespace UIUtils

}  // namespace vobrk
