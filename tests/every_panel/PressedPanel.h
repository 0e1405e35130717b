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
    void Enter(bool ownsEverything) {
        service.isEverythingOpen = ownsEverything;
        ServedTest::Enter();
        service.Step([&] {
            for (auto& letter : AccountSettings::Get().letters)
                Letters::Send(service, Uid(), letter.title, letter.text, letter.goods);
        });
        service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);
        hand.Wait(0.1);
    }

    bool IsOpen() const {
        BaseUIPanel* shown = UIPanelManager::GetPanel(panel);
        return shown && shown->IsShow();
    }
    static void CloseAll(const BaseUIPanel* but = nullptr) {
        for (BaseUIPanel* shown : World::FindComponents<BaseUIPanel>())
            if (shown != but && shown->IsShow() && shown->GetNotification()) shown->Hide(true);
    }

    static bool IsBelow(const SceneObject& object, const SceneObject& above) {
        const SceneObject* one = &object;
        while (one && one != &above) one = one->Parent();
        return one;
    }
    // What a finger can reach of the panel now, but for what leads back to the login.
    std::vector<Widget*> Buttons() const {
        std::vector<Widget*> buttons;
        BaseUIPanel* shown = UIPanelManager::GetPanel(panel);
        if (!shown) return buttons;
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->onClick.Count() > 0 && IsBelow(*widget->Owner(), *shown->Owner()) &&
                Ui::CenterOf(*widget) && widget->Owner()->name != "changeAccountBtn")
                buttons.push_back(widget);
        }
        // What closes it comes last: it begins anew then, on its first page.
        std::ranges::stable_partition(
            buttons, [](Widget* widget) { return !DefaultLayout::IsCloseButton(widget->Owner()->name); });
        return buttons;
    }
    static std::string PathOf(const Widget& widget) {
        const SceneObject* above = widget.Owner()->Parent();
        return (above ? above->name + "/" : "") + widget.Owner()->name;
    }

    // Each tab leads to a page of its own.
    static std::string KeyOf(const Widget& widget) {
        SceneObject& object = *widget.Owner();
        const bool isTab = object.name.starts_with("pageTab") || object.name.starts_with("tab");
        const SceneObject* name = isTab ? object.Find("nameText") : nullptr;
        return PathOf(widget) + (name ? name->GetComponent<Widget>()->text : "");
    }

    void Agree() {
        auto* question = UIPanelManager::GetPanel<ConfirmNotification>();
        if (!question || !question->IsShow()) return;
        hand.Wait(0.3);
        for (int i = 0; i < 2 && question->IsShow(); i++) hand.Press(*question->confirmBtn);
        hand.Wait(0.3);
    }

    // One after another, each twice. False: there is no other.
    bool PressNext(std::set<std::string>& pressed) {
        for (Widget* widget : Buttons()) {
            const std::string key = KeyOf(*widget);
            if (pressed.contains(key)) continue;
            button = PathOf(*widget);
            const Ref<Widget> again = widget;
            if (!hand.Press(*widget)) continue;
            pressed.insert(key);
            if (again) hand.Press(*again);
            hand.Wait(0.1);
            Agree();
            return true;
        }
        return false;
    }

    std::string panel, button;
};

}  // namespace vobrk
