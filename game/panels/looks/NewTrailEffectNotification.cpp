#include "game/account/TaskWays.h"
#include "game/account/Town.h"
#include "game/config/tables/Effects.h"
#include "game/panels/looks/LookItem.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

// Here players try trails while walking through the town, even trails they don't own.
class NewTrailEffectNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    Rows<LookItem> trailItem{*this, "trailItem"};
    EL(Button, closeBtn);

    void OnClickCloseBtn() {
        UserDataManager& user = *UserDataManager::Instance();
        if (user.isPreview) return Town::Instance().OnExitPreviewMode();  // calls this function again
        Hide();
        const MyRoleData* hero = user.GetRole(std::string(user.userChooseHero));
        if (hero)
            UIPanelManager::ShowPanel("NewArkEffectNotification", std::make_shared<MyRoleData>(*hero), 2);
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        closeBtn->SetClick([this] { OnClickCloseBtn(); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        Town::Instance().PreviewTrails();
        Try(UserDataManager::Instance()->CurTrailEffect);
    }
    void OnHide() override {
        Town::Instance().WearTrail(UserDataManager::Instance()->CurTrailEffect);
        BaseUIPanel::OnHide();
    }

private:
    void Try(const std::string& id) {
        Town::Instance().WearTrail(id);
        trailItem.Fill(PlayerTrailEffectConfig::Instance->rowList(),
                       [&](LookItem& item, const PlayerTrailEffectConfigRow& row, int) {
                           item.Show(row, "NewArkEffectNotification/shipDecorateItemBar_",
                                     IsAmong(UserDataManager::Instance()->TrailEffectArray, row.ID),
                                     row.ID == id);
                           item.ShowLimit(nullptr);
                           item.SetClick([this, trail = row.ID] { Try(trail); });
                       });
    }
};

const PanelClass<NewTrailEffectNotification> registered(
    {}, {{"OnClickCloseBtn",
          MethodOf<NewTrailEffectNotification>(&NewTrailEffectNotification::OnClickCloseBtn)}});

}  // namespace

}  // namespace vobrk
