#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// Tabs whose pages are layouts of their own, each with the BaseSubPanel that it names. A page is made at its
// first visit; from then on it is shown and hidden.
//     Pages pages{*this, "tab", "pages"};  // the template of the tabs, "^^PageTab.prefab", and where pages
//     lie pages.Set({{"^^SeasonTaskPanel.prefab", "赛季任务", "SeasonAdventure_Task"}, …}); pages.Open(0);
class Pages {
public:
    struct Page {
        std::string layout;
        std::string name;                   // a term
        std::string mark = {};              // of the tree of red marks
        std::function<bool()> isOpen = {};  // none: always
        bool isMarkedOnce = false;          // a look at the page is enough
        std::string sign = {};              // a picture beside the name
        std::function<void()> open = {};    // instead of a page; then `layout` is that of a panel
    };
    struct Tab : Elements {
        EL(Label, nameText);
        EL(Image, redImg);
        EL(Image, signImg);
    };

    Pages(Elements& owner, const std::string& tabs, const std::string& place)
        : tabItems(owner, tabs), holder(owner, place) {}

    std::function<void(int index)> onOpen;  // a page is shown now

    void Set(std::vector<Page> newPages);
    void Refresh();  // which of them are open
    void Open(int index);
    int Opened() const { return tabs.Selected(); }

    template <class Panel>
    Panel* Get(int index) const {  // none before its first visit
        return dynamic_cast<Panel*>(panels.at(static_cast<size_t>(index)).Get());
    }

private:
    bool CanOpen(int index) const;

    Rows<Tab> tabItems;
    Element<Widget> holder;
    Tabs tabs;
    std::vector<Page> pages;
    std::vector<Ref<BaseUIPanel>> panels;
};

}  // namespace vobrk
