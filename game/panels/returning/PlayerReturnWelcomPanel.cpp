#include "game/panels/returning/PlayerReturnWelcomPanel.h"

#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/words/Marks.h"

namespace vobrk {

namespace {

const PanelClass<PlayerReturnWelcomPanel> registered;

}

void PlayerReturnWelcomPanel::Awake() {
    BaseUIPanel::Awake();
    envolope->SetClick([this] { OnEnvolopeClick(); });
    enterBtn->SetClick([this] {
        Hide();
        UIPanelManager::ShowPanel("PlayerReturnNotification");
    });
}

void PlayerReturnWelcomPanel::OnShow() {
    BaseUIPanel::OnShow();
    envolope->SetActive(true);
    Bg->SetActive(false);
    Bg->alpha = 0;
    UpdateBGAllMsg();
}

void PlayerReturnWelcomPanel::OnEnvolopeClick() {
    constexpr float duration = 0.8f;
    envolope->SetActive(false);
    Bg->SetActive(true);
    Animate::Fade(*Bg.Object(), 1, duration);
}

void PlayerReturnWelcomPanel::UpdateBGAllMsg() {
    const NewHunterConfig& ranks = *NewHunterConfig::Instance;
    const int rank = std::min(UserDataManager::Instance()->hunterLevel, ranks.NumRows());
    if (const auto* row = ranks.GetAt(rank - 1)) {
        if (!row->IconBgSprite.empty()) playerLevelImage->SetSprite(row->IconBgSprite[0]);
        playerLevelText->text = row->Translate(row->Name_TxLocalize);
    }
    nickName->text = WithoutMarks(QuillonNetwork::player().NickName());
    statement->text = Utils::GetTranslationSafely("PlayerReturnWelcomBackStatement");
}

}  // namespace vobrk
