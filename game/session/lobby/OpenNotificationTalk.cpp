#include "game/account/Entry.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/ai/talks/BaseTalk.h"
#include "game/config/UnlockItem.h"
#include "game/config/tables/Modes.h"
#include "game/session/lobby/Open.h"

namespace vobrk {

namespace {

// Somebody in the town opens a panel, and says nothing himself.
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
                Open("NewCharacterNotification", Role(param), false, -1, std::function<void()>());
                break;
            case TowerNotification:
            case NewDeepDarkNotification:
                Open("TowerNotification");
                break;
            case DailyTaskNotification:
                Open("HuntingActivityNotification", 6, 0);
                break;
            case AchievementNotification:
                if (IsUnlocked(UnlockItem::Achievement)) Open("AchievementNotification");
                break;
            case DollMachineNotification:
                Log::Error("公仔机已废弃");
                break;
            case CardMagicBoxNotification:
                if (IsUnlocked(UnlockItem::CardBox)) Open("NewCardPackageNotification");
                break;
            case ShowSummonCardNotification:
                Open("SummonCardNotification");
                break;
            case FactorBackpackNotification:
                Open("FactorBackpackNotification", 0);
                break;
            case NewStoreNotification:
                if (IsUnlocked(UnlockItem::Shop)) Open("NewStoreNotification", std::string("BaseCardShop"));
                break;
            case NewForgingNotification:
                Open("NewForgingNotification");
                break;
            case NewForgingPotionNotification:
                Open("NewForgingPotionNotification");
                break;
            case NewArkEffectNotification:
                Open("NewArkEffectNotification", Role(-1), 0);
                break;
            case NewPetsNotification:
                Open("NewPetsNotification");
                break;
            case NewPetSigilExtractNotification:
                Open("NewPetSigilExtractNotification");
                break;
            case EnterTrainingGround:
                TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(0, 1, "");
                break;
            case ShowRewardsBackpackNotification:
                Open("RewardsBackpackNotification");
                break;
            case RelicsCollectionNotification:
                Open("RelicsCollectionNotification");
                break;
            case RelicsDrawNotification:
                Open("RelicsDrawNotification");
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

    // -1: of the hero that the player has chosen.
    static std::shared_ptr<MyRoleData> Role(int index) {
        auto& account = *UserDataManager::Instance();
        if (index >= 0) return std::make_shared<MyRoleData>(account.roleDataArray.at(index));
        const std::string hero = account.userChooseHero;
        auto role = std::ranges::find(account.roleDataArray, hero, &MyRoleData::role);
        return std::make_shared<MyRoleData>(role == account.roleDataArray.end() ? MyRoleData() : *role);
    }

    // If not, a toast says why.
    static bool IsUnlocked(UnlockItem item) {
        if (UserDataManager::Instance()->unlockItemSet.contains(item)) return true;
        const UnlockItemConfigRow* row = UnlockItemConfig::Instance->GetAt(static_cast<int>(item));
        if (row) UIPanelManager::ShowToast(Utils::GetWhyUnlockItemLockStr(*row));
        return false;
    }

    NotificationType notification{};
    int param = -1;
};
const Kinds<Task>::Of<OpenNotificationTalk> registered;

}  // namespace

}  // namespace vobrk
