#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

// In the scene where players gather: how many they are, and the way out.
class UIRoom : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;
    EL(Button, backBtn);
    EL(Label, playerNumText);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        using Event = EventName::TutorialMenuEvent;
        for (auto event : {Event::OnCreateRoom, Event::OnPlayerConnect, Event::OnPlayerDisconnect})
            AddListener(event, On(this, &UIRoom::UpdateView));
        backBtn->AddClick([] { TutorialMenuMgr::Instance()->LeaveRoom(""); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        UpdateView();
        AudioClipManager::PlayBGM("room", true);
    }

private:
    void UpdateView() {
        playerNumText->text = Utils::FormatTerm("玩家人数：{0}", QuillonNetwork::playerList().size());
    }
};

static const PanelClass<UIRoom> registered;

}  // namespace vobrk
