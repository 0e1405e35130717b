#include "game/account/Entry.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/ai/talks/BaseTalk.h"
#include "game/config/HubPages.h"
#include "game/config/UnlockItem.h"
#include "game/config/tables/Modes.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

// A person in the town opens a panel, without saying anything.
class OpenNotificationTalk : public BaseTalk {
public:
    void ReadFields(FieldReader& reader) override {
        ReadNeeded(reader, "notification", notification);
        reader.Read("param", param);
    }

protected:
    int OnTalk() override {
        using enum NotificationType;
        switch (notification) {
            case CharacterNotification:
                UINotificationUtil::ShowNewCharacterNotification(Role(param), false, -1, {});
                break;
            case TowerNotification:
            case NewDeepDarkNotification:
                UIPanelManager::ShowPanel("TowerNotification");
                break;
            case DailyTaskNotification:
                UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::Bounties, 0);
                break;
            case AchievementNotification:
                if (CanUse(UnlockItem::Achievement)) UIPanelManager::ShowPanel("AchievementNotification");
                break;
            case DollMachineNotification:
                Log::Error("公仔机已废弃");
                break;
            case CardMagicBoxNotification:
                if (CanUse(UnlockItem::CardBox)) UIPanelManager::ShowPanel("NewCardPackageNotification");
                break;
            case ShowSummonCardNotification:
                UIPanelManager::ShowPanel("SummonCardNotification");
                break;
            case FactorBackpackNotification:
                UIPanelManager::ShowPanel("FactorBackpackNotification", 0);
                break;
            case NewStoreNotification:
                if (CanUse(UnlockItem::Shop))
                    UIPanelManager::ShowPanel("NewStoreNotification", std::string("BaseCardShop"));
                break;
            case NewForgingNotification:
                UIPanelManager::ShowPanel("NewForgingNotification");
                break;
            case NewForgingPotionNotification:
                UIPanelManager::ShowPanel("NewForgingPotionNotification");
                break;
            case NewArkEffectNotification:
                UIPanelManager::ShowPanel("NewArkEffectNotification", Role(-1), 0);
                break;
            case NewPetsNotification:
                UIPanelManager::ShowPanel("NewPetsNotification");
                break;
            case NewPetSigilExtractNotification:
                UIPanelManager::ShowPanel("NewPetSigilExtractNotification");
                break;
            case EnterTrainingGround:
                TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(0, 1, "");
                break;
            case ShowRewardsBackpackNotification:
                UIPanelManager::ShowPanel("RewardsBackpackNotification");
                break;
            case RelicsCollectionNotification:
                UIPanelManager::ShowPanel("RelicsCollectionNotification");
                break;
            case RelicsDrawNotification:
                if (CanUse(UnlockItem::RelicsDraw)) UIPanelManager::ShowPanel("RelicsDrawNotification");
                break;
        }
        return 0;
    }

private:
    enum class NotificationType {
        CharacterNotification,
        TowerNotification,
        DailyTaskNotification,
        AchievementNotification,
        DollMachineNotification,
        CardMagicBoxNotification,
        ShowSummonCardNotification,
        FactorBackpackNotification,
        NewStoreNotification,
        NewForgingNotification,
        NewForgingPotionNotification,
        NewArkEffectNotification,
        NewDeepDarkNotification,
        NewPetsNotification,
        NewPetSigilExtractNotification,
        EnterTrainingGround,
        ShowRewardsBackpackNotification,
        RelicsCollectionNotification,
        RelicsDrawNotification,
    };

    // -1 stands for the hero that the player has chosen.
    static std::shared_ptr<MyRoleData> Role(int index) {
        auto& account = *UserDataManager::Instance();
        if (index >= 0) return std::make_shared<MyRoleData>(account.roleDataArray.at(index));
        const MyRoleData* role = account.GetRole(std::string(account.userChooseHero));
        return std::make_shared<MyRoleData>(role ? *role : MyRoleData());
    }

    // If not, a toast says why.
    static bool CanUse(UnlockItem item) {
        const bool isUnlocked = IsUnlocked(item);
        if (!isUnlocked) TellWhyLocked(item);
        return isUnlocked;
    }

    NotificationType notification{};
    int param = -1;
};
const Kinds<Task>::Of<OpenNotificationTalk> registered;

}  // namespace

}  // namespace vobrk
