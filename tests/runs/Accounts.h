#pragma once
#include <string>
#include <vector>

namespace vobrk {

struct S2C_Login;

// An account as players have it: "new" after the first login, "grown" when the chapter of this way opens to
// them (for the first chapter after a week), and "full" with all there is. `kind` can also be the name of a
// file with an account as the service has told it (S2C_Login); then only the hero's points are spent.
S2C_Login AccountOf(const std::string& kind, const std::string& hero, const std::string& way);

// Lets the account take these cards along, each with the stars that follow its name.
void TakeDeck(S2C_Login& account, const std::vector<std::string>& cards);

}  // namespace vobrk
