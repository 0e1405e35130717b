#pragma once
#include <string>
#include <type_traits>

#include "game/ui/PanelClass.h"
#include "game/ui/dialogs/TipsNotification.h"

namespace vobrk {

// Opens, finds and hides panels by the names of their classes:
//     UIPanelManager::ShowPanel("ToastNotification", text, "", "");
// Values reach the ShowWithParams that takes exactly these types; without any, Show is called.
class UIPanelManager {
public:
    // Registers every panel class, and a template for those without a layout file.
    static void Init();

    template <class... Args>
    static void ShowPanel(const std::string& panelName, Args&&... args) {
        ShowPanelWith(panelName, PackPanelArgs(std::forward<Args>(args)...));
    }
    template <class Panel, class... Args>
    static void ShowPanel(Args&&... args) {
        ShowPanelWith(std::string(TypeName<Panel>()), PackPanelArgs(std::forward<Args>(args)...));
    }
    static void ShowPanelWith(const std::string& panelName, const PanelArgs& args);
    static void HidePanel(const std::string& panelName, bool hideAndDestroy = false);

    // The living panel of this class that woke last, or null.
    static BaseUIPanel* GetPanel(const std::string& panelName);
    template <class Panel>
    static Panel* GetPanel() {
        return dynamic_cast<Panel*>(GetPanel(std::string(TypeName<Panel>())));
    }
    static bool HasPanel(const std::string& panelName) { return GetPanel(panelName); }

    // Shows nothing while the lockstep runs ticks that it missed: the message would come too late.
    static void ShowToast(const std::string& str, const std::string& sprite1Path = "",
                          const std::string& sprite2Path = "");
    // A bubble beside the target.
    static void ShowTips(SceneObject* target, const std::string& title, const std::string& tipsStr,
                         TipsPosition anchorPoint, TipsAlign tipsAlign, TipsCloseType tipsCloseType);
    static void ShowCommonRule(const std::string& ruleID);

    // Calls a method that the panel's class has registered by name. Empty when the panel isn't there.
    static std::any InvokePanelMethod(const std::string& panelName, const std::string& methodName,
                                      const PanelArgs& args = {});

    static void AddPanel(BaseUIPanel* panel);
    static void RemovePanel(BaseUIPanel* panel);

    // Makes a panel from its template, below the master canvas and not yet shown.
    static Notification* Create(const std::string& address, bool keepLoaded);
    static bool IsMaking();  // meanwhile, switching a panel's object on doesn't count as showing it

private:
    struct State;
    static State& TheState();
    static Notification* GetFromCacheDic(const std::string& panelName);
    static void BeforeSceneLoad();
    static void OnSceneLoad();
};

}  // namespace vobrk
