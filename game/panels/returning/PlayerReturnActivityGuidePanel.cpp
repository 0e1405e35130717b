#include "engine/base/Kinds.h"
#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/core/TextUtils.h"
#include "game/panels/returning/PlayerReturnNotification.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// Leads players who come back to interesting parts of the game, as far as their rank has opened them.
class PlayerReturnActivityGuidePanel : public BaseSubPanel {
public:
    struct GamePlayItem : Elements {
        EL(Image, bigPicture);
        EL(Label, title);
        EL(Button, goToBtn);
    };
    Rows<GamePlayItem> gamePlayItem{*this, "gamePlayItem"};

protected:
    void OnShow() override {
        BaseSubPanel::OnShow();
        const int rank = UserDataManager::Instance()->hunterLevel;
        gamePlayItem.Fill(PlayerReturnActivityGuideConfig::Instance->rowList(),
                          [rank](GamePlayItem& item, const PlayerReturnActivityGuideConfigRow& row, int) {
                              item.SetActive(IsFor(row.PlayerLevelRange, rank));
                              item.title->text = Utils::GetTranslationSafely(row.ActivityName);
                              item.bigPicture->SetSprite(row.imgPath);
                              item.goToBtn->SetClick([way = row.CheckType] {
                                  UIUtils::GoToTask(UIUtils::TaskList::ReturnGuide, way);
                                  PlayerReturnNotification::HideMainView();
                              });
                          });
    }

private:
    static bool IsFor(const std::vector<int>& range, int rank) {
        return (range.empty() || rank >= range[0]) && (range.size() < 2 || rank <= range[1]);
    }
};

static const Kinds<Component>::Of<PlayerReturnActivityGuidePanel> registered;

}  // namespace vobrk
