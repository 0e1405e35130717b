#pragma once
#include <functional>
#include <vector>

#include "engine/ui/Widget.h"

namespace vobrk {

// Buttons of which one is chosen.
//     tabs.onSelect = [this](int index) { ShowPage(index); };
//     tabs.SetButtons({cardBtn.Get(), relicBtn.Get()});
//     tabs.Select(0);
class Tabs {
public:
    std::function<void(int index)> onSelect;
    std::function<void(int index, bool selected)> showTab;  // none: the others are paler

    void SetButtons(const std::vector<Widget*>& newButtons);
    void Select(int index);
    void ShowSelected(int index);  // changes only how the tabs look
    int Selected() const { return selected; }

private:
    std::vector<Ref<Widget>> buttons;
    int selected = -1;
};

}  // namespace vobrk
