#pragma once
#include "game/hud/chat/ChatNotification.h"

namespace vobrk {

struct C2S_Chat;
struct LvPlayerInfo;

// The buttons for the chat of a room, the emojis, the player's bag and the battlefield's store.
class UIChat : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    enum Type { TextType, EmojiType };
    static void Send(Type type, const std::string& content);
    static const LvPlayerInfo* PlayerOf(int id);  // none: has left
    // To everybody in the room; alone, the player hears it at once.
    static void SendChatProtocol(const C2S_Chat& message);

    void ChangeBtnPos(bool IsMinMap);  // whether the minimap is open
    void HideOrShowBtn(bool IsShow);   // while the friends cover them; what they have opened closes

protected:
    void Awake() override;
    void OnShow() override;

private:
    EL(Box, all);
    EL(Box, buttons);
    EL(Box, uprect);    // where they are beside the closed minimap,
    EL(Box, downrect);  // below the open one,
    EL(Box, moverect);  // and where there is none
    EL(Button, chatBtn);
    EL(Button, emojiBtn);
    EL(Image, emojiBtnMask);
    EL(Button, backpackBtn);
    EL(Button, IDBStoreBtn);
    EL(Box, lastLine);
    EL(Box, typeText);
    EL(Box, nameText);
    EL(Box, msgText);
    SubPanel<ChatNotification> chatObj{*this, "chatObj"};
    EL(Box, emojiSelectObj);
    Numbered<Button> Icon{*this, "Icon", 8};

    void Update() override;
    void Toggle(Widget& box);
    void FillEmojis();
    void SendEmoji(const std::string& id);
    void OnChatCallBack(const C2S_Chat& message);

    Widget* open = nullptr;                // the chat or the emojis, if either is open
    double nextCanClickEmojiBtnTime = -1;  // below 0: now
};

}  // namespace vobrk
