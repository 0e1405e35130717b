#pragma once
#include <string>
#include <vector>

namespace vobrk {

struct S2C_Login;

// An account as players have it: "new" after the first login, "grown" when the chapter of this way opens to
// them (for the first chapter after a week), and "full" with all there is. Or a file with what the service
// has told of one (S2C_Login), whose hero's points are spent then.
S2C_Login AccountOf(const std::string& kind, const std::string& hero, const std::string& way);

// Lets it take these cards along, each with the stars that stand behind its name.
void TakeDeck(S2C_Login& account, const std::vector<std::string>& cards);

}  // namespace vobrk
