#include "game/panels/start/GameStartNotification.h"

#include <numeric>

#include "engine/assets/AssetPackage.h"
#include "engine/base/EnumName.h"
#include "engine/ui/Animate.h"
#include "engine/world/SceneLoader.h"
#include "game/account/Entry.h"
#include "game/account/Send.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/HubPages.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/RunRewards.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/online/ClientCodes.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

using Utils::GetTranslationSafely;

const PanelClass<GameStartNotification> registered(
    {}, {{"ClickWeeklyBtn", MethodOf<GameStartNotification>(&GameStartNotification::ClickWeeklyBtn)}});

// The first chapter is open to everybody, and costs nothing.
struct Chapter {
    UnlockItem unlockItem;
    const char *cost, *reward, *rule;
};
constexpr Chapter chapters[] = {
    {UnlockItem::NormalLongMap, "", "LongMap", "LongMap_Introduction"},
    {UnlockItem::ChapterII, "CostVitality", "LongMapDifficulty", "DifficultLongMap_Introduction"},
    {UnlockItem::ChapterIII, "CostAbyssVitality", "LongMapChapterIII", "ChapterIII_Introduction"},
    {UnlockItem::ChapterIV, "CostChatpter4Vitality", "LongMapChapterN4", "ChapterIIII_Introduction"},
};

bool IsOpen(int chapter) { return chapter == 0 || IsUnlocked(chapters[chapter].unlockItem); }

// Every account begins with the prologue, if the content has its scene.
std::string Prologue() { return std::string(SceneName::Scene_Prologue) + "001"; }
bool NeedsPrologue() { return !User().isProloguesuccess && AssetPackage::Default().Find(Prologue()); }

int HighestChapter() {
    int chapter = NeedsPrologue() ? 0 : static_cast<int>(std::size(chapters)) - 1;
    while (!IsOpen(chapter)) chapter--;
    return chapter;
}

// Each map of the run has a price; this is their sum.
int CostOf(int chapter) {
    if (chapter == 0) return 0;
    const std::vector<int>& parts = BaseSettingConfig::Instance->Get(chapters[chapter].cost)->Value3;
    return std::accumulate(parts.begin(), parts.end(), 0);
}

void AskForEnergyBoxes(int rewardType) {
    C2S_GetAbyssBox ask;
    ask.rewardType = rewardType;
    Send(ask);
}

}  // namespace

void GameStartNotification::ChapterItem::Select(bool isSelected) {
    constexpr float seconds = 0.3f, small = 0.8f;
    ruleBtn->SetActive(isSelected);
    Animate::Fade(*selectedImg.Object(), isSelected ? 1 : 0, seconds);
    const float scale = isSelected ? 1 : small;
    Animate::Scale(*Root(), {scale, scale}, seconds);
}

void GameStartNotification::Awake() {
    BaseUIPanel::Awake();
    closeBtn->SetClick([this] { OnCloseBtnClick(); });
    startBtn->SetClick([this] { OnStartBtnClick(); });
    chapter3BoxBtn->SetClick([this] { OnChapter3BoxBtnClick(); });
    dailyBtn->SetClick([this] { OnDailyBtnClick(); });
    weeklyBtn->SetClick([this] { OnWeeklyBtnClick(); });
    activityBtn->SetClick([this] { OnActivityBtnClick(); });
    seasonAdventureBtn->SetClick([this] { OnSeasonAdventureBtnClick(); });
    gamePlayCloseBtn->SetClick([this] { OnGamePlayCloseBtnClick(); });
    for (int i = 0; i < chapterItemArray.Count(); i++) {
        chapterItemArray[i].SetClick([this, i] { OnSelectChapter(i); });
        chapterItemArray[i].ruleBtn->SetClick([i] { UIPanelManager::ShowCommonRule(chapters[i].rule); });
    }
    Button* const difficulties[] = {easyBtn.Get(), normalBtn.Get(), hardBtn.Get()};
    for (int i = 0; i < std::ssize(difficulties); i++) {
        difficulties[i]->SetClick(
            [this, i] { JoinGame(difficultyGameType, i, std::string(EnumName(difficultyGameType))); });
    }
    gamePlayBG->SetActive(false);
    chapter3BoxFillImage->fillsVertically = true;

    // The account already has the new states.
    OnReply<S2C_AbyssBoxInfoData>([this](const S2C_AbyssBoxInfoData&) { UpdateAbyssalBox(); });
    OnReply<S2C_GetAbyssBox>([this](const S2C_GetAbyssBox& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        constexpr int energyTreasureBoxReward = 30038;
        const S2C_OpenBox& box = reply.boxData;
        LogManager::LogEventToServer(
            energyTreasureBoxReward,
            {"0", "1", Join(box.typeArray, ";"), Join(box.configArray, ";"), Join(box.numArray, ";")});
        UpdateAbyssalBox();
    });
    Every(10, [this] { UpdateVitalityValue(); });
    SDKEventManager::SendAfterGuide(44014);
}

void GameStartNotification::Show() {
    BaseUIPanel::Show();
    OnSelectChapter(HighestChapter());
}

void GameStartNotification::OnShow() {
    BaseUIPanel::OnShow();
    UpdateVitalityValue();
    UpdateUnlockItem();
    AskForEnergyBoxes(-1);
}

void GameStartNotification::OnHide() {
    HideDifficulties();
    gamePlayBG->SetActive(false);
}

void GameStartNotification::OnCloseBtnClick() { Hide(); }

void GameStartNotification::UpdateVitalityValue() {
    const StrengthDataManager& vitality = User().strengthDataManager;
    vitalityImage->maxValue = static_cast<float>(vitality.MaxStrength());
    vitalityImage->SetValue(static_cast<float>(vitality.curStrength));
    vitalityText->text = Text("{0}/{1}", vitality.curStrength, vitality.MaxStrength());
}

void GameStartNotification::UpdateUnlockItem() {
    const int level = User().hunterLevel;
    dailyBtn->SetActive(level > 3);
    weeklyBtn->SetActive(level > 8);
    activityBtn->SetActive(level >= 2 &&
                           BaseSettingConfig::Instance->Get("ActiveActivityIsOpen")->Value1 != 0);
    const BaseSettingConfigRow& season = *BaseSettingConfig::Instance->Get("SeasonAdventure");
    seasonAdventureBtn->SetActive(level >= 16 && season.Value1 != 0);
    if (!season.Value2.empty() && !season.Value2[0].empty()) seasonIcon->SetSprite(season.Value2[0]);
}

// --- Chapters

void GameStartNotification::OnSelectChapter(int chapterIndex) {
    if (chapterIndex != chapterSelected) {
        if (chapterSelected >= 0) chapterItemArray[chapterSelected].Select(false);
        chapterItemArray[chapterIndex].Select(true);
        chapterSelected = chapterIndex;
    }
    // Also if the chapter was already selected: it may have been opened meanwhile.
    NeedsPrologue() ? ShowPrologue() : ShowChapter(chapterIndex);
    ShowLock(chapterIndex);
    UpdateAbyssalBox();
}

void GameStartNotification::ShowChapter(int chapter) {
    auto text = [number = chapter + 1](const char* term) {
        return GetTranslationSafely(Text("{0}{1}", term, number));
    };
    for (int i = 0; i < chapterItemArray.Count(); i++) {
        chapterItemArray[i].SetActive(true);
        chapterItemArray[i].lockImg->SetActive(!IsOpen(i) && i != chapter);  // the chosen one explains it
        chapterItemArray[i].chapterText->alpha = IsOpen(i) ? 1 : 0.5f;
    }
    chapterItemArray[0].chapterText->text = GetTranslationSafely("第一章");
    chapterRewardText->SetActive(true);
    chapterRewardText->text = text("ChapterReward");
    chapterRewardText.Object()->SetSiblingIndex(chapter + 1);
    chapterNameText->text = text("ChapterName");
    difficultyText->SetActive(true);
    difficultyText->text = text("ChapterDifficulty");
    introduceText->text = text("ChapterIntroduce");
    vitalityObj->SetActive(chapter > 0);
    costText->SetActive(chapter > 0);
    costText->text = std::to_string(CostOf(chapter));
    chapterTexture->SetSprite(Text("GameStart/newGameStart_mainLevel_{0}", chapter + 1));
    ShowRewards(chapters[chapter].reward);
    clickEffect->SetActive(false);
    closeBtn->SetActive(true);
}

// Players who haven't finished the prologue can do nothing else.
void GameStartNotification::ShowPrologue() {
    for (int i = 1; i < chapterItemArray.Count(); i++) chapterItemArray[i].SetActive(false);
    chapterItemArray[0].chapterText->text = GetTranslationSafely("序  章");
    for (Widget* element :
         {static_cast<Widget*>(chapterRewardText.Get()), static_cast<Widget*>(difficultyText.Get()),
          vitalityObj.Get(), static_cast<Widget*>(costText.Get()), static_cast<Widget*>(closeBtn.Get())})
        element->SetActive(false);
    chapterNameText->text = GetTranslationSafely("序章猎魔士见习考验");
    introduceText->text = GetTranslationSafely("ChapterIntroduce0");
    chapterTexture->SetSprite("GameStart/newGameStart_mainLevel_1");
    ShowRewards("Prologue");
    clickEffect->SetActive(true);
}

void GameStartNotification::ShowLock(int chapter) {
    const bool isOpen = IsOpen(chapter);
    const float light = isOpen ? 1 : 0.5f;
    chapterTexture->color = {light, light, light, 1};
    chapterLockObj->SetActive(!isOpen);
    if (isOpen) return Utils::SetUINormalBtn(*startBtn);
    chapterLockText->text = Utils::GetWhyUnlockItemLockStr(chapters[chapter].unlockItem);
    Utils::SetUIGreyBtn(*startBtn);
}

void GameStartNotification::ShowRewards(const std::string& mode) {
    const auto& materials = GameTypeRewardIntroduceConfig::Instance->Get(mode)->GetMaterial;
    introduceRewardItem.Fill(materials, [](UIGoodsItem& item, int material, int) {
        constexpr int big = 1;
        item.InitGoodsItem({material}, big);
    });
}

// --- Joining a room

void GameStartNotification::OnStartBtnClick() {
    if (NeedsPrologue()) {
        SceneLoader::Load(Prologue());
        return SDKEventManager::SendSDKEvent4xx(43002, "1");
    }
    if (!IsOpen(chapterSelected)) return;
    const int cost = CostOf(chapterSelected);
    if (User().strengthDataManager.curStrength < cost) {
        const std::string text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("VitalityNotEnough", 0);
        return Toast(text, cost);
    }
    JoinGame(GameType::LongMap, chapterSelected, chapterSelected == 0 ? "" : std::to_string(chapterSelected));
}

// If the service refuses the room, nothing changes here, and the player reads why.
void GameStartNotification::JoinGame(GameType::Mode gameType, int difficulty, const std::string& gameConfig) {
    const ClientState state = QuillonNetwork::networkingPeer->State;
    if (state == ClientState::Joining || state == ClientState::Joined) return;
    TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(gameType, difficulty, gameConfig);
    HideDifficulties();
}

void GameStartNotification::OnEchoDreamClick() {
    Utils::AskForEchoDream();
    Hide();
}

// --- The energy chests of the day

void GameStartNotification::UpdateAbyssalBox() {
    enum { Short, Ready };
    const S2C_AbyssBoxInfoData& energy = User().abyssalBoxInfoData;
    const auto rows = EnergyTreasureBoxConfig::Instance->rowList();
    const size_t count = std::min(rows.size(), energy.dayState.size());
    chapter3BoxObj->SetActive(chapterSelected >= 1 && User().hunterLevel > 4 && count > 0);
    if (count == 0) return;  // the server hasn't answered yet
    auto first = [&](int state) {
        const auto begin = energy.dayState.begin();
        return static_cast<size_t>(std::find(begin, begin + static_cast<int>(count), state) - begin);
    };
    canGet = first(Ready) < count;
    const size_t next = canGet ? first(Ready) : first(Short);
    const bool isAllTaken = next == count;
    const int need = rows[isAllTaken ? count - 1 : next].NeedEnergy;
    const int before = isAllTaken || next == 0 ? 0 : rows[next - 1].NeedEnergy;
    const float part = static_cast<float>(energy.curNum - before);
    const float share =
        isAllTaken || need <= before ? 1 : std::clamp(part / static_cast<float>(need - before), 0.0f, 1.0f);

    if (const auto* material = MaterialConfig::Instance->TryGet(rows[0].EnergyType))
        chapter3BoxImage->SetSprite(material->UIShopSprite);
    box_Red->SetActive(canGet);
    chapter3BoxFillImage->fillAmount = share;
    chapter3BoxPoint.Object()->localRotation = -360 * share;
    const char* color = canGet ? "FFB925" : isAllTaken ? "FFFFFF" : "FF2121";
    chapter3BoxProgressText->text =
        Text("<color=#{0}>{1}</color>/<color=#FFFFFF>{2}</color>", color, energy.curNum, need);
}

void GameStartNotification::OnChapter3BoxBtnClick() {
    constexpr int daily = 1;
    if (canGet) return AskForEnergyBoxes(daily);
    UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::DailyEnergy, 0);
    Hide();
}

}  // namespace vobrk
