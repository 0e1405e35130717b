#include "game/panels/kit/Pages.h"

#include <algorithm>

#include "engine/world/World.h"
#include "game/core/TextUtils.h"
#include "game/ui/marks/RedDot.h"

namespace vobrk {

void Pages::Set(std::vector<Page> newPages) {
    pages = std::move(newPages);
    for (auto& panel : panels) {
        if (!panel) continue;
        panel->Owner()->SetActive(false);  // stops the old page before the new ones begin
        World::Destroy(panel->Owner());
    }
    panels.assign(pages.size(), {});
    std::vector<Widget*> buttons;
    tabItems.Fill(pages, [&](Tab& tab, const Page& page, int) {
        tab.nameText->text = Utils::GetTranslationSafely(page.name);
        tab.signImg->SetActive(!page.sign.empty());
        if (!page.sign.empty()) tab.signImg->SetSprite(page.sign);
        buttons.push_back(tab.Root()->GetComponent<Widget>());
        if (page.mark.empty() || tab.Root()->GetComponent<RedDot>()) return;
        auto* mark = tab.Root()->AddComponent<RedDot>();
        mark->redDotImage = tab.redImg.Object();
        mark->SetNode(page.mark, page.isMarkedOnce, true);
    });
    tabs.SetButtons(buttons);
    tabs.ShowSelected(Opened());  // otherwise all tabs would look chosen before the first visit
    tabs.onSelect = [this](int index) { Open(index); };
    Refresh();
}

void Pages::Refresh() {
    for (int i = 0; i < tabItems.Count(); i++) tabItems[i].SetActive(CanOpen(i));
}

bool Pages::CanOpen(int index) const {
    const Page& page = pages.at(static_cast<size_t>(index));
    return !page.isOpen || page.isOpen();
}

void Pages::Open(int index) {
    if (!CanOpen(index)) return;
    const Page& page = pages[static_cast<size_t>(index)];
    if (page.open) {
        const auto shown = std::ranges::find_if(
            panels, [](const auto& panel) { return panel && panel->Owner()->IsActiveSelf(); });
        tabs.ShowSelected(shown == panels.end() ? -1 : static_cast<int>(shown - panels.begin()));
        return page.open();
    }
    tabs.ShowSelected(index);
    for (size_t i = 0; i < panels.size(); i++) {
        if (panels[i] && static_cast<int>(i) != index) panels[i]->Hide();
    }
    if (onOpen) onOpen(index);
    Ref<BaseUIPanel>& panel = panels[static_cast<size_t>(index)];
    if (panel) return panel->Owner()->SetActive(true);
    SceneObject* made = World::Instantiate(page.layout, holder.Object());
    made->GetComponent<Widget>()->Fill();
    panel = made->GetComponent<BaseUIPanel>();
}

}  // namespace vobrk
