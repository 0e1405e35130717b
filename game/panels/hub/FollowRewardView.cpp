#include "engine/base/Kinds.h"
#include "engine/platform/SettingsStore.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/hub/Community.h"
#include "game/ui/SubPanel.h"
#include "game/ui/UIColors.h"

namespace vobrk {

// Pages on which players can follow the game. Some bring a gift.
class FollowRewardView : public BaseSubPanel {
public:
    struct ShowItem : Elements {
        EL(Label, btnTxt);
        EL(Button, goBtn);
    };
    Rows<ShowItem> showItem{*this, "showItem"};

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        UpdateViewInfo();
    }

private:
    static constexpr int firstOnce = 3;  // the entries before it may get new codes

    static std::string Flag(int index) { return "FollowViewExchangeState" + std::to_string(index); }
    static bool IsSent(int index) { return SettingsStore::Default().Get<int32_t>(Flag(index), 0) != 0; }

    void UpdateViewInfo() {
        const auto* info = BaseSettingConfig::Instance->TryGet("FollowViewInfo");
        if (!info) return;
        showItem.Fill(info->Value2, [&](ShowItem& item, const std::string& place, int index) {
            const bool isForReward = index < std::ssize(info->Value4) && info->Value4[index] == 1;
            const bool isDone = index >= firstOnce && IsSent(index);
            item.btnTxt->text = Utils::GetTranslationSafely(isDone        ? "已关注"
                                                            : isForReward ? "前往领取"
                                                                          : "前往关注");
            Utils::SetUsable(*item.goBtn, !isDone);
            item.goBtn->SetClick([this, place, index] { Follow(place, index); });
        });
    }
    void Follow(const std::string& place, int index) {
        Visit(CommunityAddress(place));
        const auto* codes = BaseSettingConfig::Instance->TryGet("FollowViewExchangeCode");
        const std::string code = codes && index < std::ssize(codes->Value2) ? codes->Value2[index] : "";
        if (code.empty() || IsSent(index)) return;
        SendCode(code);
        if (index < firstOnce) return;
        SettingsStore::Default().Set<int32_t>(Flag(index), 1);
        UpdateViewInfo();
    }
};

static const Kinds<Component>::Of<FollowRewardView> registered;

}  // namespace vobrk
