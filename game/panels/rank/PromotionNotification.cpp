#include "game/panels/rank/PromotionNotification.h"

#include "game/account/Progress.h"
#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/core/EventName.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

NewHunterConfigRow SecondRank() {
    NewHunterConfigRow row{};
    row.ID = 2;
    return row;
}
const auto registered = PanelClass<PromotionNotification>().Sample(SecondRank());

}  // namespace

void PromotionNotification::ShowWithParams(const NewHunterConfigRow& row) {
    rank = row.ID;
    Show();
}

void PromotionNotification::Awake() {
    BaseUIPanel::Awake();
    upgrade->SetClick([this] { GuideClickUpgradeBtn(); });
    AddListener(EventName::RedImageEvent::NewHunter, On(this, &PromotionNotification::ShowRank));
}

void PromotionNotification::OnShow() {
    BaseUIPanel::OnShow();
    ShowRank();
}

void PromotionNotification::GuideClickUpgradeBtn() {
    promotion.Ask<S2C_LevelUpHunter>(C2S_LevelUpHunter());
}

void PromotionNotification::ShowRank() {
    const auto* row = NewHunterConfig::Instance->TryGet(rank);
    if (!row) return;
    if (row->IconBgSprite.size() > 1) {
        progress->SetSprite(row->IconBgSprite[0]);
        levelnum->SetSprite(row->IconBgSprite[1]);
    }
    level->text = row->Translate(row->Name_TxLocalize);
    Item.Fill(row->NewHunterItemConfig, [](PromotionItem& item, const std::string& id, int) {
        const NewHunterItemConfigRow& condition = *NewHunterItemConfig::Instance->Get(id);
        const bool isDone = UIUtils::IsNewHunterItemFinish(condition);
        item.content->text = condition.Translate(condition.Name_TxLocalize);
        item.icon->SetSprite(isDone ? "PlayerLevel/GreenDiamondBig" : "PlayerLevel/OrangeDiamondBig");
        item.Finish->SetActive(isDone);
        item.gotobtn->SetActive(!isDone);
        item.gotobtn->SetClick([&condition] { UIUtils::NewHunterItemConfigGoto(condition); });
    });
    ShowState();
}

void PromotionNotification::ShowState() {
    const int own = UserDataManager::Instance()->hunterLevel;
    const bool isNext = rank == own + 1, isReady = isNext && UIUtils::IsCanLevelUpHunterLevel();
    upgrade->SetActive(isReady);
    Finger->SetActive(own >= 2 && own <= 5);
    bgLightImg->SetActive(isReady);
    lightImg->SetActive(isReady || !isNext);
    IsFinish->SetActive(!isReady);
    IsFinish->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize(
        isNext ? "CanNotHunterLevelCanLevelUp" : "AlreadyLevelUp", 0);
    IsFinish->textColor = isNext ? Utils::RGBAInt2Color(255, 114, 114) : Utils::RGBAInt2Color(176, 244, 160);
}

}  // namespace vobrk
