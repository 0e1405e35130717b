#include "engine/base/Kinds.h"
#include "engine/ui/Elements.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/core/AudioClipManager.h"
#include "game/core/TextUtils.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// Where players arrive until the lobby is a town: it greets them, and does what the town will do first.
class LobbyFloor : public Component, public Elements {
protected:
    void Start() override {
        AudioClipManager::PlayBGM("lobby", true);
        BindElements(Owner());
        const UserDataManager& user = *UserDataManager::Instance();
        nameText->text = user.Nickname;
        levelText->text = Utils::FormatTerm("猎人等级 {0}    钻石 {1}", user.hunterLevel, int{user.diamond});
        settingBtn->SetClick([] { UIPanelManager::ShowPanel("NewSettingNotification"); });
        C2S_PlaySceneState state;
        state.uid = QuillonNetwork::player().UserId;
        NetSystemManager::SendMessage(state);
        TutorialMenuMgr::Instance()->Init();
    }

private:
    EL(Label, nameText);
    EL(Label, levelText);
    EL(Button, settingBtn);
};

namespace {
const Kinds<Component>::Of<LobbyFloor> registered;
}

}  // namespace vobrk
