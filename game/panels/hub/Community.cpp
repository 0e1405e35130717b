#include "game/panels/hub/Community.h"

#include "engine/base/Kinds.h"
#include "engine/platform/Browser.h"
#include "engine/world/FieldReader.h"
#include "game/account/LostAnswer.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Settings.h"
#include "game/core/BuildSetting.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"

namespace vobrk {

std::string CommunityAddress(const std::string& setting) {
    if (setting.ends_with("PostUrl")) return BuildSetting::Get(setting);
    const auto* row = BaseSettingConfig::Instance->TryGet(setting);
    return row && !row->Value2.empty() ? row->Value2[0] : "";
}

void Visit(const std::string& address) {
    OpenUrl(address, [address] { Toast("无法打开浏览器", address); });
}

void SendCode(const std::string& code) {
    C2S_Exchange request;
    request.ExchangeCode = code;
    LostAnswer::Expect<S2C_Exchange>();
    Send(request);
}

// Beside a Button: leads to the community, or sends a code. Where there is no address it isn't shown.
//     {"n": "gotoBtn", "use": "^^GoldButton.prefab", "parts": [["CommunityButton", {"address":
//     "FanArtPostUrl"}]]}
class CommunityButton : public Component {
protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("address", address);
        reader.Read("code", code);
        reader.Read("leastRank", leastRank);
        reader.Read("once", once);
    }
    void Awake() override {
        GetComponent<Widget>()->AddClick([this] { Press(); });
        if (!address.empty() && CommunityAddress(address).empty()) Owner()->SetActive(false);
    }

private:
    void Press() {
        if (UserDataManager::Instance()->hunterLevel < leastRank) return Toast("需先达到等级精英猎魔士-中阶");
        if (!address.empty()) Visit(CommunityAddress(address));
        if (!code.empty()) SendCode(code);
        if (once) Utils::SetUIGreyBtn(*GetComponent<Widget>());
    }

    std::string address, code;
    int leastRank = 0;
    bool once = false;  // then it stays grey as long as the hub lives
};

// A page that has only such buttons.
class CommunityPage : public BaseSubPanel {};

static const Kinds<Component>::Of<CommunityButton> button;
static const Kinds<Component>::Of<CommunityPage> page;

}  // namespace vobrk
