#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/RecyclingRows.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

struct C2S_Chat;
struct LvPlayerInfo;

// What the players of a room write to each other, and the buttons beside it. A line shows when it has come
// back from the server, so that all see the same.
class UIChat : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    // To everybody in the room; alone, the player hears it at once.
    static void SendChatProtocol(const C2S_Chat& message);

    void HideOrShowBtn(bool IsShow);  // as the friends lie over them; what they have opened closes

protected:
    void Awake() override;
    void OnShow() override;

private:
    // What players write stands in boxes: a label would take marks in it for its own.
    struct ChatItem : Elements {
        EL(Image, headImage);
        EL(Box, nameText);
        EL(Box, contentText);
    };
    EL(Box, all);
    EL(Box, buttons);
    EL(Box, moverect);  // where they are while there is no map
    EL(Button, chatBtn);
    EL(Button, emojiBtn);
    EL(Image, emojiBtnMask);
    EL(Button, backpackBtn);
    EL(Box, lastLine);
    EL(Box, typeText);
    EL(Box, nameText);
    EL(Box, msgText);
    EL(Box, chatObj);
    EL(Box, lines);
    RecyclingRows<ChatItem> chatList{*this, "chatList", "ChatItem"};
    EL(Label, emptyText);
    EL(InputField, inputField);
    EL(Button, shortCutBtn);
    EL(Box, ShortCutContent);
    Numbered<Button> FastItem{*this, "FastItem", 6};
    EL(Button, cancelBtn);
    EL(Box, emojiSelectObj);
    Numbered<Button> Icon{*this, "Icon", 8};

    void Update() override;
    void Toggle(Widget& box);
    void ShowList();
    void ShowShortCuts(bool isShown);
    void FillShortCuts();
    void FillEmojis();
    void OnEndEdit(std::string text);
    void SendEmoji(const std::string& id);
    void OnChatCallBack(const C2S_Chat& message);

    Widget* open = nullptr;                // the chat or the emojis, if either is open
    double nextCanClickEmojiBtnTime = -1;  // below 0: now
};

}  // namespace vobrk
