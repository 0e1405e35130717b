#include "tests/every_panel/PressedPanel.h"

namespace vobrk {

void PressedPanel::Enter(bool ownsEverything) {
    service.isEverythingOpen = ownsEverything;
    ServedTest::Enter();
    service.Step([&] {
        for (auto& letter : AccountSettings::Get().letters)
            Letters::Send(service, Uid(), letter.title, letter.text, letter.goods);
    });
    service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);
    hand.Wait(0.1);
}

void PressedPanel::CloseAll(const BaseUIPanel* but) {
    for (BaseUIPanel* shown : World::FindComponents<BaseUIPanel>())
        if (shown != but && shown->IsShow() && shown->GetNotification()) shown->Hide(true);
}

std::vector<Widget*> PressedPanel::Buttons() const {
    std::vector<Widget*> buttons;
    BaseUIPanel* shown = UIPanelManager::GetPanel(panel);
    if (!shown) return buttons;
    for (Widget* widget : World::FindComponents<Widget>()) {
        if (widget->onClick.Count() > 0 && IsBelow(*widget->Owner(), *shown->Owner()) &&
            Ui::CenterOf(*widget) && widget->Owner()->name != "changeAccountBtn")
            buttons.push_back(widget);
    }
    // Close buttons come last, since the panel then starts again on its first page.
    std::ranges::stable_partition(
        buttons, [](Widget* widget) { return !DefaultLayout::IsCloseButton(widget->Owner()->name); });
    return buttons;
}

std::string PressedPanel::KeyOf(const Widget& widget) {
    SceneObject& object = *widget.Owner();
    const bool isTab = object.name.starts_with("pageTab") || object.name.starts_with("tab");
    const SceneObject* name = isTab ? object.Find("nameText") : nullptr;
    return PathOf(widget) + (name ? name->GetComponent<Widget>()->text : "");
}

void PressedPanel::Agree() {
    auto* question = UIPanelManager::GetPanel<ConfirmNotification>();
    if (!question || !question->IsShow()) return;
    hand.Wait(0.3);
    for (int i = 0; i < 2 && question->IsShow(); i++) hand.Press(*question->confirmBtn);
    hand.Wait(0.3);
}

bool PressedPanel::PressNext(std::set<std::string>& pressed) {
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

}  // namespace vobrk
