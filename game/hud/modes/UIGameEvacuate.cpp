#include "engine/ui/Animate.h"
#include "engine/ui/Slider.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/level/modes/EvacuateVote.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// Offers to leave the run to players who stand in the area for that, and lets all players vote on it.
class UIGameEvacuate : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        using Event = EventName::GameEvent;
        AddListener(Event::ShowEvacuate, On(this, &UIGameEvacuate::OnShowEvacuate));
        AddListener(Event::OnFinish, Listener<bool>([this](bool) { panel->SetActive(false); }));
        AddListener(Event::OnCountDown, Listener<bool>([this](bool isOn) {
                        if (isOn) panel->SetActive(false);
                    }));
        confirmButton->AddClick([] { Send(IsVoting() ? Agree : Start); });
        cancelButton->AddClick([this] { IsVoting() ? Send(Reject) : panel->SetActive(false); });
        panel->SetActive(false);
    }
    void Update() override {
        if (IsVoting()) {
            ShowVote(*EvacuateVote::Instance());
        } else if (wasVoting) {
            // If the vote failed, players who agreed may ask for another one. Those who refused aren't
            // offered that before they come to the area again.
            if (ownAnswer != EvacuateVote::Answer::None) isThere = ownAnswer == EvacuateVote::Answer::Reject;
            panel->SetActive(false);
        } else if (isThere && lastThere + FP::Half < LockvaneManager::Time()) {
            isThere = false;
            panel->SetActive(false);
        }
        wasVoting = IsVoting();
    }

private:
    static constexpr int Players = 4;
    EL(Box, panel);
    EL(Image, bG1);
    EL(Image, bG2);
    EL(Label, titleText);
    EL(Label, tips);
    EL(Box, playerGroup);
    EL(Slider, slider);
    EL(Button, confirmButton);
    EL(Button, cancelButton);
    Numbered<Image> StatusImage{*this, "StatusImage", Players};

    enum Action { Start, Agree, Reject };
    static void Send(Action action) { InputManager::Send(InputManager::GetEvacuateOtherMessage(action)); }
    static bool IsVoting() { return EvacuateVote::Instance() && EvacuateVote::Instance()->startVote; }

    void OnShowEvacuate(PropertyHolder* holder) {
        if (!holder->isLocalPlayer()) return;
        lastThere = LockvaneManager::Time();
        const EvacuateVote* vote = EvacuateVote::Instance();
        if (isThere || !vote || !vote->MayStart(*holder)) return;
        isThere = true;
        Ask("已进入撤离区域", "撤离", "取消");
        tips->SetActive(true);
        playerGroup->SetActive(false);
        slider->SetActive(false);
    }
    void Ask(const char* title, const char* confirm, const char* cancel) {
        titleText->text = Utils::GetTranslationSafely(title);
        confirmButton->text = Utils::GetTranslationSafely(confirm);
        cancelButton->text = Utils::GetTranslationSafely(cancel);
        ShowAnswers(true);
        if (panel->Owner()->IsActiveSelf()) return;
        panel->SetActive(true);
        Animate::Pop(*panel.Object(), 0.25f);
    }
    void ShowAnswers(bool isAsked) {
        bG1->SetActive(isAsked);
        bG2->SetActive(!isAsked);
        confirmButton->SetActive(isAsked);
        cancelButton->SetActive(isAsked);
    }

    void ShowVote(const EvacuateVote& vote) {
        const PropertyHolder* self = PropertyManager::LocalPlayer();
        auto own = vote.evacuateVoteDic.find(self ? self->index : 0);
        const bool votes = own != vote.evacuateVoteDic.end();
        ownAnswer = votes ? own->second : EvacuateVote::Answer::None;
        Ask("撤离投票中", "同意", "拒绝");
        ShowAnswers(votes && ownAnswer == EvacuateVote::Answer::None);
        tips->SetActive(false);
        playerGroup->SetActive(true);
        slider->SetActive(true);
        slider->SetValue(((vote.voteEndTime - LockvaneManager::Time()) / EvacuateVote::voteTime).AsFloat());
        for (int i = 0; i < Players; i++) {
            auto answer = vote.evacuateVoteDic.find(i + 1);
            StatusImage[i].SetActive(answer != vote.evacuateVoteDic.end());
            if (answer == vote.evacuateVoteDic.end()) continue;
            StatusImage[i].SetSprite(
                Text("GameCanvas/SeasonGameUI_checkPoint_{0}", static_cast<int>(answer->second) + 1));
        }
    }

    bool wasVoting = false;
    EvacuateVote::Answer ownAnswer{};  // to the last vote
    bool isThere = false;              // in the area, and asked: once for each time that they come
    FP lastThere;
};

const PanelClass<UIGameEvacuate> registered;

}  // namespace

}  // namespace vobrk
