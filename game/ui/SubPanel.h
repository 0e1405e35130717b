#pragma once
#include "engine/ui/DefaultLayout.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// A page or a corner of a panel that is a small panel itself: with its own elements, replies, events and
// timers, which count only while it is shown. It begins hidden.
//     class MailPage : public BaseSubPanel { … };
//     static const Kinds<Component>::Of<MailPage> registered;   // in the .cpp
//     SubPanel<MailPage> mailPage{*this, "mailPage"};           // in the panel: mailPage->Show()
class BaseSubPanel : public BaseUIPanel {
public:
    void Show() override { Owner()->IsActive() ? OnShow() : Owner()->SetActive(true); }
    // Called by the panel around it to open one of its tabs. Each page gives `third` its own meaning.
    virtual void OpenTab(int /*tab*/, int /*third*/) {}
};

template <class Panel>
class SubPanel : public Element<Widget> {
public:
    using Element<Widget>::Element;
    Panel* operator->() const { return panel.operator->(); }
    Panel& operator*() const { return *panel; }

protected:
    void OnBound() override {
        SceneObject& object = *Object();
        object.SetActive(false);
        DefaultLayout::MakeRoom(object);
        panel = object.GetComponent<Panel>();
        if (!panel) panel = object.AddComponent<Panel>();
        panel->Wake();
    }
    bool HasOwnElements() const override { return true; }

private:
    Ref<Panel> panel;
};

}  // namespace vobrk
