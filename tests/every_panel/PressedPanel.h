#pragma once
#include <set>

#include "engine/ui/DefaultLayout.h"
#include "service/kit/AccountSettings.h"
#include "service/kit/Letters.h"
#include "tests/every_panel/ServedTest.h"

namespace vobrk {

// Opens panels by name and presses what a finger can reach in them.
class PressedPanel : public ServedTest {
protected:
    void Enter(bool ownsEverything);

    bool IsOpen() const {
        BaseUIPanel* shown = UIPanelManager::GetPanel(panel);
        return shown && shown->IsShow();
    }
    static void CloseAll(const BaseUIPanel* but = nullptr);

    static bool IsBelow(const SceneObject& object, const SceneObject& above) {
        const SceneObject* one = &object;
        while (one && one != &above) one = one->Parent();
        return one;
    }
    // The buttons of the panel that a finger can reach now, except for those that lead back to the login.
    std::vector<Widget*> Buttons() const;
    static std::string PathOf(const Widget& widget) {
        const SceneObject* above = widget.Owner()->Parent();
        return (above ? above->name + "/" : "") + widget.Owner()->name;
    }

    // Equal buttons of a list share a key, but each tab has its own, since it leads to another page.
    static std::string KeyOf(const Widget& widget);

    void Agree();

    // Presses the next button that isn't in `pressed`, twice. False if there is none.
    bool PressNext(std::set<std::string>& pressed);

    std::string panel, button;
};

}  // namespace vobrk
