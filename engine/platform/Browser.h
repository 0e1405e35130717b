#pragma once
#include <string>

namespace vobrk {

// Opens a page in the player's browser. Anything but http and https is refused. False when that failed.
bool OpenUrl(const std::string& url);

// For tests and runs that nobody looks at: what stands in the browser's place.
void SetBrowser(bool (*open)(const std::string& url));

}  // namespace vobrk
