#include "engine/view/Sprite.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/run/PlayerConnection.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

using Picture = std::shared_ptr<const Sprite>;

// Asks whether a player who is away stays away for good, or may come back while the AI fights on.
class KickOutNotification : public BaseUIPanel {
public:
    EL(Image, headIconImage);
    EL(Image, playerIndexImage);
    EL(Label, nameText);
    EL(Button, computerBtn);
    EL(Button, kickOutBtn);

    void ShowWithParams(int index, Picture headSprite, Picture playerIndexSprite, std::string nameStr) {
        trueIndex = index;
        headIconImage->SetSprite(headSprite);
        playerIndexImage->SetSprite(playerIndexSprite);
        nameText->text = Utils::FormatTerm("玩家离线格式", nameStr);
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        computerBtn->SetClick([this] { Hide(); });
        kickOutBtn->SetClick([this] {
            InputManager::Send(OtherMessageKeyValue::KickOutPlayer, std::to_string(trueIndex));
            Hide();
        });
        AddListener(EventName::GameEvent::OnUpdateConnectSteate, Listener<PropertyHolder*>([this](auto* who) {
                        const bool isBack =
                            who->index == trueIndex && who->inputController &&
                            who->inputController->playerConnectionState != PlayerConnection::OfflineHandUp;
                        if (isBack) Hide();
                    }));
    }

private:
    int trueIndex = 0;
};

const auto registered = PanelClass<KickOutNotification>().Sample(2, Picture(), Picture(), "Ann");

}  // namespace

}  // namespace vobrk
