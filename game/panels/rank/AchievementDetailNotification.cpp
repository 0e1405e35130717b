#include "game/panels/rank/AchievementDetailNotification.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/core/TextUtils.h"
#include "game/panels/rank/AchievementNotification.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIColors.h"

namespace vobrk {

namespace {

AchievementConfigRow First() {
    AchievementConfigRow row{};
    row.ID = 10000;
    return row;
}
const auto registered = PanelClass<AchievementDetailNotification>().Sample(First(), S2C_AchievementData());

const S2C_AchievementData& DataOf(int id) { return UserDataManager::Instance()->GetAchievementData(id); }

}  // namespace

void AchievementDetailNotification::ShowWithParams(const AchievementConfigRow& row,
                                                   const S2C_AchievementData&) {
    id = row.ID;
    Show();
}

void AchievementDetailNotification::Awake() {
    BaseUIPanel::Awake();
    lineWidth = lineImageRect->sizeDelta.x;
    wearBtn->SetClick([this] {
        C2S_WearAchievement request;
        request.achievementId = id;
        if (IsDone()) wearing.Ask<S2C_WearAchievement>(request);
    });
    treasureBtn->SetClick([this] {
        C2S_OpenAchievementTreasure request;
        request.achievementId = id;
        if (IsDone() && !DataOf(id).isOpenTreasure) claim.Ask<S2C_OpenAchievementTreasure>(request);
    });
    OnReply<S2C_WearAchievement>([this](const S2C_WearAchievement&) { ShowWearing(); });
    OnReply<S2C_OpenAchievementTreasure>([this](const S2C_OpenAchievementTreasure&) { ShowTreasure(); });
    OnReply<S2C_OpenBox>([this](const S2C_OpenBox& box) {
        if (box.rtCode != ApiMessage::Success) return;
        LogManager::LogEventToServer(
            20006, {"0", "3", std::to_string(box.boxID), Join(box.typeArray, ";"), Join(box.configArray, ";"),
                    Join(box.numArray, ";"), std::to_string(id)});
        LogManager::LogByMaterialType(box.typeArray, box.numArray, {3, 3, -1, -1});
    });
}

void AchievementDetailNotification::OnShow() {
    BaseUIPanel::OnShow();
    ShowAll();
}

bool AchievementDetailNotification::IsDone() const { return DataOf(id).finishNum >= Row().NeedNum; }

void AchievementDetailNotification::ShowAll() {
    const AchievementConfigRow& row = Row();
    AchievementNotification::ShowSigns(*iconBgImage, *iconImage, row, false);
    nameText->text = row.Translate(row.Name_TxLocalize);
    targetText->text = row.Translate(row.Target_TxLocalize);
    introduceText->text = row.Translate(row.Introduce_TxLocalize);
    ShowProgress();
    ShowWearing();
    ShowTreasure();
}

void AchievementDetailNotification::ShowProgress() {
    const int needed = Row().NeedNum, num = std::min<int>(DataOf(id).finishNum, needed);
    const float share = needed > 0 ? static_cast<float>(num) / static_cast<float>(needed) : 0;
    lineImageRect->sizeDelta.x = lineWidth * share;
    lineImageRect->SetActive(num > 0);
    progressText->text = Text("{0}/{1}", num, needed);
}

void AchievementDetailNotification::ShowWearing() {
    const auto* card = CardConfig::Instance->TryGet(Row().CardConfig);
    wearBtn->SetActive(card);
    wearFlashingObj->SetActive(false);
    wearFunctionText->text =
        card ? card->Translate(card->Introduction_TxLocalize) : Utils::GetTranslationSafely("不可佩戴");
    if (!card) return;
    const bool isWorn = IsDone() && DataOf(id).isWear;
    wearImageObj->SetActive(isWorn);
    wearFlashingObj->SetActive(IsDone() && !isWorn);
    wearText->text = Utils::GetTranslationSafely(isWorn ? "佩戴中" : IsDone() ? "佩戴成就" : "成就未解锁");
    wearText->textColor = isWorn ? Utils::RGBAInt2Color(108, 248, 71) : Utils::RGBAInt2Color(153, 153, 153);
}

void AchievementDetailNotification::ShowTreasure() {
    enum { Locked, Ready, Taken };
    static constexpr const char* captions[] = {"成就未解锁", "宝箱可领取", "宝箱已领取"};
    const auto* box = NewTreasureConfig::Instance->TryGet(Row().OpenTreasureId);
    treasureBgObj->SetActive(box);
    if (!box) return;
    const int state = !IsDone() ? Locked : DataOf(id).isOpenTreasure ? Taken : Ready;
    treasureText->text = Utils::GetTranslationSafely(captions[state]);
    treasureFlashingObj->SetActive(state == Ready);
    treasureBtn->SetSprite(Text("ChestTreasure/chestRewardLIcon_{0}_{1}", box->Rarity - 1, state));
}

}  // namespace vobrk
