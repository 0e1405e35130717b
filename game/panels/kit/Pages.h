#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// Tabs whose pages are layouts of their own, each with a BaseSubPanel. A page is created at its first visit;
// after that it is only shown and hidden.
//     Pages pages{*this, "tab", "pages"};  // a tab, "^^PageTab.prefab", and the parent of the pages
//     pages.Set({{"^^SeasonTaskPanel.prefab", "赛季任务", "SeasonAdventure_Task"}, …});
//     pages.Open(0);
class Pages {
public:
    struct Page {
        std::string layout;
        std::string name;                   // a term
        std::string mark = {};              // of the tree of red marks
        std::function<bool()> isOpen = {};  // empty: always
        bool isMarkedOnce = false;          // the first visit takes the mark away
        std::string sign = {};              // a picture beside the name
        std::function<void()> open = {};    // opens a panel instead of a page; `layout` isn't used then
    };
    struct Tab : Elements {
        EL(Label, nameText);
        EL(Image, redImg);
        EL(Image, signImg);
    };

    Pages(Elements& owner, const std::string& tabs, const std::string& place)
        : tabItems(owner, tabs), holder(owner, place) {}

    std::function<void(int index)> onOpen;  // called before a page is shown

    void Set(std::vector<Page> newPages);
    void Refresh();  // shows only the tabs that are open now
    void Open(int index);
    int Opened() const { return tabs.Selected(); }

    template <class Panel>
    Panel* Get(int index) const {  // null before its first visit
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
