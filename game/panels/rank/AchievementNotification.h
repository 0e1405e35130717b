#pragma once
#include "game/config/tables/Tasks.h"
#include "game/ui/BaseFullViewNotification.h"

namespace vobrk {

// All achievements by kind: which are done, since when, and which have a chest to open.
class AchievementNotification : public BaseFullViewNotification {
public:
    struct AchievementItem : Elements {
        EL(Image, iconBgImage);
        EL(Image, iconImage);
        EL(Label, nameText);
        EL(Label, unlockText);
        EL(Image, redImageObj);

        void Show(const AchievementConfigRow& row);
    };
    EL(ScrollRect, scrollView);
    Rows<AchievementItem> achievementItem{*this, "achievementItem"};

    // Shows trophy and icon. In the list they are pale until the achievement is done.
    static void ShowSigns(Widget& trophy, Widget& icon, const AchievementConfigRow& row, bool isPale);

protected:
    void SetData() override;
    void Awake() override;
    void OnShow() override;

private:
    void LateUpdate() override;
    void ShowTabs();
    void ShowTab();

    int tab = 0;
};

}  // namespace vobrk
