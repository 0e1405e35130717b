#include <algorithm>

#include "engine/ui/ScrollRect.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Texts.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// The small games of a week have rules of their own.
std::string RuleOf(const std::string& id) {
    const int activity = UserDataManager::Instance()->weeklyActivityData.weeklyActivityID;
    const bool isWeekly =
        id == "WeeklyActivityNotification" && WeeklyActivityConfig::Instance->TryGet(activity);
    return isWeekly ? id + std::to_string(activity) : id;
}

}  // namespace

// The rules of a feature: sections, each with a heading.
class CommonRuleNotification : public BaseUIPanel {
public:
    struct RuleItem : Elements {
        EL(Label, titleText);
        EL(Label, ruleText);
    };
    EL(Image, Plate);
    EL(Label, titleText);
    EL(Button, closeBtn);
    Rows<RuleItem> ruleItem{*this, "ruleItem"};
    EL(ScrollRect, scrollRect);

    void ShowWithParams(const std::string& id) {
        const std::string rule = RuleOf(id);
        if (const auto* row = CommonRuleConfig::Instance->TryGet(rule)) {
            Fill(*row);
        } else {
            Log::Error("不存在该规则：{0}", rule);
        }
        Show();
    }
    void OnLevelChange() override { Hide(); }

private:
    void Fill(const CommonRuleConfigRow& row) {
        const auto& texts = row.DetailRuleArray_TxLocalize;
        titleText->text = row.Translate(row.Title_TxLocalize);
        constexpr float heading = 62;  // including the space below a rule
        float height = 116;
        ruleItem.Fill(row.ContentTitleArray_TxLocalize, [&](RuleItem& item, const std::string& title, int i) {
            const auto place = static_cast<size_t>(i);
            item.titleText->text = row.Translate(title);
            item.ruleText->text = place < texts.size() ? row.Translate(texts[place]) : "";
            item.ruleText->sizeDelta.y = item.ruleText->PreferredHeight();
            height += heading + item.ruleText->sizeDelta.y;
        });
        Plate->sizeDelta.y = std::clamp(height, 250.0f, 580.0f);
        scrollRect->SetNormalizedPosition({0, 1});
    }
};

static const PanelClass<CommonRuleNotification> registered;

}  // namespace vobrk
