#pragma once
#include "engine/ui/Tween.h"
#include "game/hud/talk/SelectItem.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// A talk with somebody of the level: what they say in a box, and over their heads what the player can answer.
// Cutscenes speak through the same box.
class UINewTalk : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override;
    void LateUpdate() override;
    int UpdateOrder() const override { return 1200; }  // when the answers have followed

private:
    EL(Box, followObj);  // over the person who offers the answers
    Numbered<SelectItem> selectItem{*this, "selectItem", 3};
    EL(Box, playerSelectObj);  // around the screen as long as the talk lasts
    EL(Box, npcSpeakObj);
    EL(Image, npcHeadImage);
    EL(Label, npcNameText);
    EL(Label, npcTalkText);

    void OnStateFrameLocalPlayerCreate();
    void OnNewNPCTalk(PropertyHolder* player, INpcTalker* npcTalker, const std::string& term);
    void OnTimelineNpcTalk(const std::string& npcTalkConfig, const std::string& term, int index);
    void OnTimelineNpcTalkEnd(int index);
    void Speak(const NPCTalkConfigRow* who, const std::string& term, float seconds, float openingDelay);
    void HideSpeech();

    void OnPlayerTalk(PropertyHolder* player, const SelectItemData& data);
    void ShowAnswers(PropertyHolder* player, const SelectItemData& data);
    void OnNewSelect(int index);
    void OnNewEndTalk();
    void ForceHideSpeak(bool isHidden);

    TweenPtr npcTextTween;
    int setNpcDisactiveTimerIndex = -1, selectSetDisactiveTimerIndex = -1;
    std::function<void()> selectSetDisactiveAction;  // shows the next answers when the last choice is gone
    bool lastIsNPCTalker = false;
    Ref<PropertyHolder> lastNPCHolder;
    int timelineTalkIndex = 0;
};

}  // namespace vobrk
