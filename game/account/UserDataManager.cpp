#include "game/account/UserDataManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Kept.h"
#include "engine/view/Input.h"
#include "engine/world/SceneLoader.h"
#include "game/account/answers/Answers.h"
#include "game/account/money/Rewards.h"
#include "game/config/SpecialPacks.h"
#include "game/config/tables/Activities.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/WarTokens.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/core/SingletonManager.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

UserDataManager* UserDataManager::Instance() { return SingletonManager::GetInstance<UserDataManager>(true); }

void UserDataManager::Awake() {
    QlnBehaviour::Awake();
    AddListeners();
    SceneLoader::On().afterLoad.Add(On(this, &UserDataManager::AfterSceneLoad));
    SceneLoader::On().afterUnload.Add(Listener<std::string>([](const std::string& scene) {
        if (scene == SceneName::Scene_Login) KeptBase::End(Lifetime::Login);
    }));
}

// These listeners stay as long as the game runs, and are called in this order.
void UserDataManager::AddListeners() {
    NetSystemManager::AddListener<S2C_Login>(On(this, &UserDataManager::OnLoginCallBack));
    NetSystemManager::AddListener<S2C_CountConfirm>(On(this, &UserDataManager::OnCountConfirmCallBack));
    NetSystemManager::AddListener<S2C_JoinRoom>(On(this, &UserDataManager::OnJoinRoomCallBack));
    NetSystemManager::AddListener<S2C_OpenBox>(Listener<S2C_OpenBox>([](const S2C_OpenBox& reply) {
        if (reply.rtCode == ApiMessage::Success) UIUtils::NewOpenBox(reply);
    }));
    Answers::Hearer::HearAll();
}

void UserDataManager::Init() { ApplySettings(); }

void UserDataManager::AfterSceneLoad() {
    if (!SceneName::IsLobby()) resendCountNum = 1;
    if (SceneName::IsLobby()) UIUtils::MergeAndCallNewOpenBox();  // shows rewards of the scene before
    // Logs in again. In the town the player reads what is wrong, if something still is.
    if (SceneName::IsLobby() && std::exchange(isShutOut, false)) QuillonNetwork::Disconnect();
    // The run that has just ended counts as settled once the server sends the account again. Without a
    // connection nobody waits for that.
    if (SceneName::IsLobby() && !isCanLockvaneBegin && settledBy == 0) {
        settledBy = Clock::Seconds() + (QuillonNetwork::connected() ? longestSettlement : 0);
    }
}

void UserDataManager::Update() {
    AskForFriends();
    WatchSettlement();
    strengthDataManager.Update(World::Time().delta);
    HandleBackKey();
}

void UserDataManager::AskForFriends() {
    constexpr double interval = 3;
    bool canAsk = QuillonNetwork::insideLobby() || (SceneName::IsRoomScene() && QuillonNetwork::inRoom());
    if (!IsNeedFindFriend || !QuillonNetwork::CustomIsConnected() || !canAsk) return;
    double now = World::Time().unscaledTime;
    if (now < nextRequestFriendListTime) return;
    QuillonNetwork::FindFriends();
    nextRequestFriendListTime = now + interval;
}

// On some channels the phone's back key leaves the game. Before a login nobody knows which one this is.
void UserDataManager::HandleBackKey() {
    if (appid_Id.empty() || !Input::IsPressed(::vobrk::Key::Escape)) return;
    static const std::vector<std::string> leaving{"Jiuyou", "yyb", "4399", "LD"};
    auto* channel = ChannelIDConfig::Instance->TryGet(appid_Id);
    if (!channel || std::ranges::count(leaving, channel->TypeName) > 0) SDKController::SDKManager->OnLogout();
}

UserState UserDataManager::state() const {
    if (!QuillonNetwork::CustomIsConnected()) return UserState::offline;
    if (SceneName::IsRoomScene()) return UserState::inRoom;
    return QuillonNetwork::inRoom() ? UserState::playing : UserState::online;
}

MyRoleData* UserDataManager::GetRole(std::string_view hero) {
    auto role = std::ranges::find(roleDataArray, hero, &MyRoleData::role);
    return role == roleDataArray.end() ? nullptr : &*role;
}

int UserDataManager::GetRoleLevel(std::string_view hero) {
    const MyRoleData* role = GetRole(hero);
    return role ? role->roleLevel : -1;
}

const PropertyConfigRow* UserDataManager::GetCharacterCurPropertyConfig() {
    const MyRoleData* role = GetRole(std::string(userChooseHero));
    return role ? MyRoleData::GetPropertyConfig(*role) : nullptr;
}

S2C_AchievementData& UserDataManager::GetAchievementData(int id) {
    S2C_AchievementData& achievement = achievementDataDic[id];
    achievement.achievementId = id;
    return achievement;
}

std::vector<const SeasonWarTokenConfigRow*> UserDataManager::GetSeasonRow() const {
    std::vector<const SeasonWarTokenConfigRow*> levels;
    for (auto& row : SeasonWarTokenConfig::Instance->rowList()) {
        if (row.SeasonIndex == warTokenData.seasonIndex) levels.push_back(&row);
    }
    return levels;
}

void UserDataManager::SetRealTime(int seconds) {
    realTimeLeft = seconds;
    realEndTime = World::Time().unscaledTime + seconds;
    Raise(EventName::UserDataEvent::OnRealTypeChange);
}

void UserDataManager::SetMoney(const MoneyData& money) {
    diamond = money.diamond;
    newYearMoney = money.newYearMoney;
    starNum = money.star;
    dollMachineCoinNum = money.dollMatchineCoin;
    crystal = money.crystal;
}

void UserDataManager::SetFireBookInfo(const S2C_FireBookRefreshView& info) {
    fireBookInfo = info;
    FireBookTaskRed.fill(false);
    for (const S2C_DailyTaskData& task : info.newYearTaskData) {
        auto* row = FireBookConfig::Instance->TryGet(task.taskId);
        if (row && row->Day >= 1 && row->Day <= 7 && task.isFinish && !task.isReceive)
            FireBookTaskRed[row->Day - 1] = true;
    }
}

void UserDataManager::SetFirstRechargeInfo(const S2C_FirstRechargeInfoData& info) {
    firstRechargeInfo = info;
    DeriveFirstRecharge(info.getType, info.day, info.curHasBuy);
}

void UserDataManager::DeriveFirstRecharge(const Ints& getType, int day, int curHasBuy) {
    using namespace FirstPurchases;
    firstRechargeDay = day;
    isGetFirtRecharge = true;
    if (day < 1 || day > days) return;
    for (int tier = 0; tier < std::min<int>(curHasBuy, std::size(packs)); tier++) {
        size_t today = tier * days + day - 1;
        if (today < getType.size() && getType[today] == 0) isGetFirtRecharge = false;
    }
}

// In the order of the settings; packages that they don't list come last.
void UserDataManager::SortPackageList() {
    std::vector<std::string> order;
    for (const char* list : {"BaseCardPackage", "BaseRandomCardPackage"}) {
        auto& names = BaseSettingConfig::Instance->Get(list)->Value2;
        order.insert(order.end(), names.begin(), names.end());
    }
    std::ranges::stable_sort(packageDataList, {}, [&](const CardPackageData& package) {
        return std::ranges::find(order, package.cardPackage) - order.begin();
    });
}

int UserDataManager::FreeEntries(std::string_view affixation) const {
    auto material = materialDic.find(AffixationConfig::Instance->Get(affixation)->FreeType.at(0));
    return material == materialDic.end() ? 0 : material->second;
}

std::string UserDataManager::SpecialAppearance_NickName(const std::string& headFrame,
                                                        const std::string& nickName) {
    const std::string& name = nickName.empty() ? QuillonNetwork::playerName() : nickName;
    const auto* row =
        PlayerHeadFrameConfig::Instance->TryGet(headFrame.empty() ? Instance()->playerHeadFrame : headFrame);
    if (!row || row->SpecialAppearanceType != 1) return name;
    return Utils::FormatTerm(row->SpecialAppearanceParams, name);
}

bool UserDataManager::isFinishInviteTask() const {
    auto isFinished = [](const Ints& states) {
        return !states.IsNull() && std::ranges::count(states, 1) == 0;
    };
    return isFinished(inviteViewInfo.eliteTaskStateArray) && isFinished(inviteViewInfo.tiroTaskStateArray);
}

void UserDataManager::ShowAuthenticationNotification(std::function<void()> confirmAction,
                                                     std::function<void()> cancelAction) {
    if (realType != 0) {
        if (confirmAction) confirmAction();
    } else {
        UIPanelManager::ShowPanel("AuthenticationNotification", std::move(confirmAction),
                                  std::move(cancelAction));
    }
}

SetDataParam UserDataManager::RoleRecord(SetDataParam::ConstantUtil submitType) const {
    SetDataParam record;
    record.roleId = QuillonNetwork::player().UserId;
    record.roleName = Nickname;
    record.roleLevel = std::to_string(certificateNum);
    record.roleBalance = std::to_string(diamond);
    record.submitType = submitType;
    record.rexInfo = std::to_string(createAccountTime);
    return record;
}

}  // namespace vobrk
