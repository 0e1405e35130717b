#include "game/account/UnseenDraw.h"

#include <charconv>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/account/UserDataManager.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

Setting<std::string>& Stored() { return UserDataManager::Instance()->unseenDraw; }

std::vector<uint8_t> BytesOf(const std::string& text) {
    std::vector<uint8_t> bytes(text.size() / 2);
    for (size_t i = 0; i < bytes.size(); i++)
        std::from_chars(text.data() + 2 * i, text.data() + 2 * i + 2, bytes[i], 16);
    return bytes;
}

void Reveal(const BaseProtocol::Strings& cards, const std::vector<MaterialData>& pieces,
            const std::vector<MaterialData>& essence, int state, const CardPoolData& pool) {
    UIPanelManager::ShowPanel("SummonCardpoolNotification",
                              std::vector<std::string>(cards.begin(), cards.end()), pieces, essence, state,
                              std::string(pool.newCardPoolConfig));
}

void Reveal(const BaseProtocol& answer) {
    constexpr int gift = 0, draw = 1;
    if (auto* drawn = dynamic_cast<const S2C_RandomCardPool*>(&answer))
        Reveal(drawn->newCardPackgeArray, drawn->materialDataArray, drawn->materialessenceDataArray, draw,
               drawn->cardPoolData);
    if (auto* given = dynamic_cast<const S2C_RandomCardReward*>(&answer))
        Reveal(given->newCardPackge, given->materialData, given->materialessenceDataArray, gift,
               given->cardPoolData);
}

}  // namespace

void UnseenDraw::Keep(const BaseProtocol& answer) {
    std::string text;
    for (uint8_t byte : NetSystemManager::GetProtocolBytes(answer)) text += Text("{0:02x}", byte);
    Stored() = text;
}

void UnseenDraw::Show() {
    const std::string text = Stored();
    if (text.empty()) return;
    const bool isShown =
        Contained("an unseen draw", [&] { Reveal(*NetSystemManager::GetProtocol(BytesOf(text))); });
    if (!isShown) Forget();
}

void UnseenDraw::Forget() { Stored() = ""; }

}  // namespace vobrk
