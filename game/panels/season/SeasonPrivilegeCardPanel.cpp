#include "game/panels/season/SeasonPrivilegeCardPanel.h"

#include "engine/base/Kinds.h"
#include "game/account/SeasonPasses.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/marks/RedDotManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SeasonPrivilegeCardPanel> registered;

// The extra experience that tasks would have brought with the card. The current pass gets it when the card is
// bought.
int SavedExp() {
    const auto& saved = SeasonSystemUtils::Season().taskData.saveExtraExpArray;
    const auto stage = static_cast<size_t>(SeasonSystemUtils::GetCurBattlePassStage());
    return stage < saved.size() ? saved[stage] : 0;
}

// Logs the purchase, with the level and experience after the saved experience was added.
void Report() {
    const int pass = SeasonSystemUtils::CurBattlePass(), needed = SeasonSystemUtils::ExpOfLevel();
    const S2C_SeasonBattlePass& before = SeasonSystemUtils::GetBattlePassDataById(pass);
    const int sum = before.battlePassExp + SavedExp(), more = sum - needed;
    const int level = before.battlePassLevel + (more > 0 && needed > 0 ? more / needed + 1 : 0);
    const bool isFull = before.battlePassLevel >= SeasonSystemUtils::GetBattlePassMaxLevelById(pass);
    auto text = [](int number) { return std::to_string(number); };
    LogManager::LogEventToServer(30047, {"0", text(SeasonSystemUtils::Season().seasonId), text(SavedExp()),
                                         text(before.battlePassLevel), text(isFull ? sum : std::abs(more)),
                                         text(level), text(before.battlePassExp)});
}

}  // namespace

void SeasonPrivilegeCardPanel::Awake() {
    BaseSubPanel::Awake();
    hasBuyBtn->SetClick([] { UIPanelManager::ShowPanel("SeasonPrivilegeCardRewardNotification"); });
    buyBtn->shippingType = 12;
    buyBtn->onPaid = [this](const S2C_PaymentSuccessful& reply) { OnPaid(reply); };
    OnReply<S2C_SeasonAdventureTask>([this](auto&) { UpdateView(); });
}

void SeasonPrivilegeCardPanel::OnShow() {
    BaseSubPanel::OnShow();
    if (const SeasonConfigRow* row = SeasonSystemUtils::Row()) pictures->InitItem(row->VIPImage);
    UpdateView();
    Send(C2S_SeasonAdventureTask());
}

void SeasonPrivilegeCardPanel::UpdateView() {
    const SeasonConfigRow* row = SeasonSystemUtils::Row();
    if (!row) return;
    descItem.Fill(row->VIPIntroduce, [row](DescItem& item, const std::string& line, int) {
        item.Desc->text = row->Translate(line);
    });
    const bool isOwned = SeasonSystemUtils::Season().isHavePrivilegeCard;
    buyBtn->Show(row->VIPGiftpackID);
    buyBtn->Root()->SetActive(!isOwned);
    hasBuyBtn->SetActive(isOwned);
    saveExpText->SetActive(!isOwned && SavedExp() > 0);
    saveExpText->text = Utils::FormatTerm("特权卡已存经验", SavedExp());
}

void SeasonPrivilegeCardPanel::OnPaid(const S2C_PaymentSuccessful&) {
    Report();
    UserDataManager::Instance()->seasonAdventureData.isHavePrivilegeCard = true;
    RedDotManager::UpdateNode("SeasonAdventure_Shop");
    RedDotManager::UpdateNode("SeasonAdventure_Privilege");
    Send(C2S_SeasonAdventureTask());  // the tasks' saved experience has changed
    SeasonPasses::Ask(SeasonSystemUtils::CurBattlePass());
    UpdateView();
}

}  // namespace vobrk
