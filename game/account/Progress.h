#pragma once

namespace vobrk {

struct NewHunterItemConfigRow;

// What the account has done for its next steps.
namespace UIUtils {

bool IsNewHunterItemFinish(const NewHunterItemConfigRow& row);
bool IsCanLevelUpHunterLevel();  // all that the next rank asks for; never at the last one
bool CardIsCanLevelUp();         // some card, with the materials there are

}  // namespace UIUtils

}  // namespace vobrk
