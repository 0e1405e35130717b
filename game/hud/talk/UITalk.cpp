#include "game/hud/talk/UITalk.h"

#include "engine/base/Utf8.h"
#include "engine/ui/Animate.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "game/battle/Talk.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/EventName.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/hud/talk/TalkFace.h"
#include "game/hud/touch/UIMobileControl.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/words/Marks.h"

namespace vobrk {

using Event = EventName::GameEvent;

namespace {

const PanelClass<UITalk> registered;

}  // namespace

void UITalk::Awake() {
    BaseUIPanel::Awake();
    messageTextBtn->SetClick([this] { OnMessageTextClick(); });
    for (int i = 0; i < playerSelect.Count(); i++)
        playerSelect[i].SetClick([this, i] { OnPlayerSelectBtnClick(i); });
    AddListener(Event::OnNPCTalk, On(this, &UITalk::OnNPCTalk));
    AddListener(Event::OnPlayerTalk, On(this, &UITalk::OnPlayerTalk));
    AddListener(EventName::GameEvent::OnStateFrameLocalPlayerCreate,
                On(this, &UITalk::OnStateFrameLocalPlayerCreate));
    talkObj->SetActive(false);
}

void UITalk::Start() {
    for (const char* theme : {"Snow", "Blood", "Sea"}) {
        if (SceneName::current().find(theme) == std::string::npos) continue;
        return talkBg->SetSprite(Text("CommonUI/dialogboxF{0}", theme));
    }
}

void UITalk::OnStateFrameLocalPlayerCreate() {
    const std::string event = Text("{0}{1}", Event::OnTalkEnd, LockvaneManager::LocalPlayer()->trueIndex);
    RemoveListener(event);
    AddListener(event, On(this, &UITalk::OnTalkEnd));
}

void UITalk::Open(const NPCTalkConfigRow* who) {
    MakeRoom(true);
    talkObj->SetActive(true);
    headImage->SetActive(true);
    ShowTalkFace(who, *headImage, *nameText);
    isSetTalkSelect = false;
}

void UITalk::OnTalkEnd() {
    talkObj->SetActive(false);
    OrvelTimerManager::Instance()->RemoveTimer(std::exchange(answerTimer, -1));
    MakeRoom(false);
}

void UITalk::MakeRoom(bool isTalking) {
    if (auto* controls = UIPanelManager::GetPanel<UIMobileControl>()) controls->SetAside(isTalking);
}

void UITalk::OnNPCTalk(PropertyHolder* player, PropertyHolder* npc, const std::string& term) {
    if (!player->isLocalPlayer()) return;
    const auto* who = npc && npc->npcTalker ? npc->npcTalker->npcTalkConfigRow : nullptr;
    Open(who);
    headImage->SetActive(who);
    ShowMessage(term);
}

void UITalk::OnPlayerTalk(PropertyHolder* player, const std::vector<std::string>& texts,
                          const std::vector<bool>& grey) {
    if (!player->isLocalPlayer() || texts.empty()) return;
    Open(nullptr);
    nameText->SetActive(true);
    nameText->text = WithoutMarks(QuillonNetwork::playerName());
    if (texts.size() == 1) return ShowMessage(texts[0]);
    messageTextBtn->SetActive(false);
    for (int i = 0; i < playerSelect.Count(); i++) {
        Button& choice = playerSelect[i];
        const size_t place = i;
        choice.SetActive(place < texts.size());
        if (place >= texts.size()) continue;
        choice.text = Utils::GetTranslationSafely(texts[place]);
        choice.isGrey = place < grey.size() && grey[place];
        choice.alpha = 0;
        Animate::Fade(*choice.Owner(), 1, 0.3f);
    }
}

// --- A line

void UITalk::ShowMessage(const std::string& term) {
    for (int i = 0; i < playerSelect.Count(); i++) playerSelect[i].SetActive(false);
    messageTextBtn->SetActive(true);
    triangleImage->SetActive(false);
    messageText->text.clear();
    if (typing) typing->Kill();
    const std::string text = Utils::GetTranslationSafely(term);
    typing = Animate::Type(*messageText, text, static_cast<float>(Utf16Length(text)) / 30);
    typing->OnComplete([this] {
        triangleImage->SetActive(true);
        triangleImage->alpha = 1;
        triangleImage->GetComponent<GlidroSequence>()->Play();
    });
}

void UITalk::OnMessageTextClick() {
    if (typing->IsPlaying()) return typing->Complete();
    if (!std::exchange(isSetTalkSelect, true)) InputManager::Instance()->SetUISelectKey(0);
}

// --- A choice

void UITalk::OnPlayerSelectBtnClick(int index) {
    if (playerSelect[index].isGrey || std::exchange(isSetTalkSelect, true)) return;
    for (int i = 0; i < playerSelect.Count(); i++) {
        if (i != index) Animate::Fade(*playerSelect[i].Owner(), 0, 0.3f);
    }
    answerTimer = After(1, [index] { InputManager::Instance()->SetUISelectKey(index); });
}

}  // namespace vobrk
