#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/ScrollRect.h"
#include "game/battle/control/InputManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

// A plain panel of a run: a button for each thing that can be done, which sends a text command. Choices,
// shops and chests are used by such until they get looks of their own. The simulation opens a panel by its
// name:
//     class ShopNotification : public ButtonListPanel {
//         std::vector<Choice> Choices() override {
//             return {{"Potion, 20 gold", [] { InputManager::Send(OtherMessageKeyValue::IDBStore, "1_0");
//             }}};
//         }
//     };
//     static const PanelClass<ShopNotification> registered;
class ButtonListPanel : public BaseUIPanel {
public:
    static constexpr auto Frame = "^^ButtonListFrame.prefab";
    struct Line : Elements {
        EL(Image, slotImage);
        EL(Image, itemImage);
    };

    EL(Label, titleText);
    EL(Label, messageText);
    EL(Button, closeBtn);
    EL(ScrollRect, scrollRect);
    Rows<Line> line{*this, "line"};

    void Show() override;
    void ShowWithParams(const std::string& data);  // what Notices::OpenPanel was given

    // A run's things in the player's language: "Pistol", "50 gold".
    static std::string NameOf(int itemType, const std::string& configId);

protected:
    struct Choice {
        std::string text;
        std::function<void()> onClick;
        bool isOpen = true;  // a closed one is grey and does nothing
        // What it is about, which is shown beside the text. 0: nothing
        int itemType = 0;
        std::string config{};
    };
    virtual std::vector<Choice> Choices() = 0;  // as things are now
    void Refresh();

    void OnShow() override;

    std::string data;

private:
    // What the last press has sent. Until it is heard no other one counts, or a double press would pay twice.
    static bool IsUnderWay();
};

}  // namespace vobrk
