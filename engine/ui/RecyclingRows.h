#pragma once
#include <map>
#include <memory>

#include "engine/ui/Elements.h"
#include "engine/ui/RecyclingList.h"

namespace vobrk {

// Rows for long lists: there are items only for what is in view. Item derives from Elements.
//     RecyclingRows<MailItem> mailList{*this, "mailList", "MailItem"};
//     mailList.Fill(mails.size(), [this](MailItem& item, int index) { … });
template <class Item>
class RecyclingRows : public Element<RecyclingList> {
public:
    RecyclingRows(Elements& owner, std::string name, std::string itemName = "Item")
        : Element<RecyclingList>(owner, std::move(name)), itemName(std::move(itemName)) {}

    void Fill(int count, std::function<void(Item&, int index)> show, bool resetScroll = false) {
        Get()->SetItemCount(
            count,
            [this, show = std::move(show)](RecyclingList& list, int index) {
                Widget* widget = list.NewItem(itemName);
                show(ItemOn(*widget), index);
                return widget;
            },
            resetScroll);
    }
    // None when it is out of view.
    Item* Shown(int index) {
        Widget* widget = Get()->ShownItem(index);
        return widget ? &ItemOn(*widget) : nullptr;
    }

private:
    Item& ItemOn(Widget& widget) {
        auto& item = items[&widget];
        if (!item) {
            item = std::make_unique<Item>();
            item->BindElements(widget.Owner());
        }
        return *item;
    }

    const std::string itemName;
    std::map<Widget*, std::unique_ptr<Item>> items;
};

}  // namespace vobrk
