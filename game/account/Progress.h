#pragma once
#include <string>

namespace vobrk {

struct NewHunterItemConfigRow;

// What the account has done for its next steps.
namespace UIUtils {

bool IsNewHunterItemFinish(const NewHunterItemConfigRow& row);
bool IsCanLevelUpHunterLevel();  // all that the next rank asks for; never at the last one
bool CardIsCanLevelUp();         // some card, with the materials there are

// The packages that everybody has a share in.
int GetCardPackageLevel(const std::string& cardPackageId);  // -1: the account has none of it
bool CanCardBoxLevelUp();                                   // some package, with the money there is

}  // namespace UIUtils

}  // namespace vobrk
