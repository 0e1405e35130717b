#pragma once
#include "game/hud/follow/CardEffect.h"
#include "game/hud/follow/EmojiBubble.h"
#include "game/hud/follow/PlayerTitle.h"
#include "game/hud/follow/UIFollowObj.h"

namespace vobrk {

struct C2S_Chat;
struct S2C_ChangePlayerTitle;

// What else hangs over a player: rescue, title, cards, emojis, and stars that are picked up.
class UIFollowObjPlayer : public UIFollowObj {
public:
    void Init(PropertyHolder& holder) override;
    void ResetObj() override;

protected:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    EL(Slider, saveBar);
    Group<CardEffect> cardEffect{*this, "cardEffect"};
    Group<CardEffect> syntheticCardEffect{*this, "syntheticCardEffect"};
    Group<EmojiBubble> emoji{*this, "emoji"};
    Group<PlayerTitle> playerTitle{*this, "playerTitle"};

    void OnBeginBeSaved(FP begin, FP length);
    void OnEndBeSaved();
    void ShowPlayerTitle();
    void OnBuffAboveHeightChange(int height);
    void OnPickUpGold(int amount);
    void OnPickUpStar(int count);
    void OnChatCallBack(const C2S_Chat& message);
    void OnChangePlayerTitleCallBack(const S2C_ChangePlayerTitle& reply);
    void HearMessages(bool hears);

    FP savePlayerBeginTime, savePlayerTime;  // 0: nobody revives it
    Vector2 defaultOtherStateGridPos;
};

}  // namespace vobrk
