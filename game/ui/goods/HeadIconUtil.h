#pragma once
#include <string>

namespace vobrk {

class Widget;

// The faces of heroes, which stand for players and characters in lists.
namespace HeadIconUtil {

void SetHeadIcon(Widget& image, const std::string& characterName, int skinId = 0);
std::string GetHeadIconPath(const std::string& characterName, int skinId = 0);  // empty: no hero

}  // namespace HeadIconUtil

namespace UIUtils {

void SetPlayerHeadFrameNew(Widget& frameImg, const std::string& frameId);  // a key of PlayerHeadFrameConfig

}  // namespace UIUtils

}  // namespace vobrk
