#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/config/PlainLooks.h"
#include "game/protocol/records/MyRoleData.h"

namespace vobrk {

// Makes up what a computer player brings into a room. One client does it and tells the others, so any random
// numbers will do: `range` gives one from its first value on and below its second.
class AIRandomManager {
public:
    using Range = std::function<int(int min, int max)>;
    using FloatRange = std::function<float(float min, float max)>;

    static MyRoleData GetAIRoleData(const MyRoleData& host,
                                    const Range& range);  // about as strong as the host
    static int GetMaxLevel(int characterIndex);
    static int GetRandomSkin(const std::string& characterName, const Range& range);
    static std::string GetWeaponSerialize(const Range& range);
    static std::string GetPlayerName(const FloatRange& range);
    static std::string GetPlayerHeadFrame() { return PlainLooks::frame; }

    // Decks, as positions in CardConfig.
    static std::vector<int> GetTotalRandomCardPackage(const std::vector<int>& cards) { return cards; }
    static std::vector<int> GetPlayerNewCardPackage(const std::vector<std::string>& cardIds);  // may be none
    static std::vector<int> GetPlayerNewCardPackageByLocalPlayer(int cardNum);
};

}  // namespace vobrk
