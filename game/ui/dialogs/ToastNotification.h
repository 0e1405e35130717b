#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Tween.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Short messages that disappear by themselves. Several can be shown at once.
class ToastNotification : public BaseUIPanel {
public:
    static constexpr int Most = 11;  // more than these are dropped

    struct ItemData : Elements {
        Element<Label> title{*this, "Notification Title"};
        EL(Image, Image1);
        EL(Image, Image2);
        TweenPtr sequence;
    };

    EL(Box, Layout);
    Element<Widget> itemObj{*this, "Item"};

    // Sprite paths may be empty.
    void ShowWithParams(const std::string& str, const std::string& sprite1Path,
                        const std::string& sprite2Path);

protected:
    void Awake() override;

private:
    ItemData* MakeItem();
    void Finish(ItemData* item);

    std::vector<std::unique_ptr<ItemData>> items;
    std::vector<ItemData*> unusedItemList;
    int curShowNum = 0;
};

}  // namespace vobrk
