#include <algorithm>

#include "game/account/Town.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/config/AccountKinds.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Talents.h"
#include "game/core/AudioClipManager.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/run/loadouts/TalentUtil.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk::Answers {

namespace {

// For answers about a hero, who must be one of the account's.
template <class Reply>
using ChangeOfRole = void (*)(UserDataManager& user, MyRoleData& role, const Reply& reply);
template <class Reply>
void OnRole(ChangeOfRole<Reply> change) {
    NetSystemManager::AddListener<Reply>(Listener<Reply>([change](const Reply& reply) {
        UserDataManager& user = *UserDataManager::Instance();
        MyRoleData* role = reply.rtCode == ApiMessage::Success ? user.GetRole(reply.role) : nullptr;
        if (role) change(user, *role, reply);
    }));
}

void UnlockSkin(UserDataManager& user, MyRoleData& role, const S2C_UnlockSkin& reply) {
    if (std::ranges::count(role.skinArray, reply.skin) == 0) role.skinArray.push_back(reply.skin);
    const auto* skin = SkinConfig::Instance->TryGet(Text("{0}{1}", role.role, reply.skin));
    const auto* hero = PropertyConfig::Instance->TryGet(role.role);
    if (skin && hero) {
        UINotificationUtil::ShowToast(
            Text("{0} {1}  ", skin->Translate(skin->Name_TxLocalize), hero->Translate(hero->Name_TxLocalize)),
            HeadIconUtil::GetHeadIconPath(role.role, reply.skin));
    }
    LogManager::LogEventToServer(3100, {"0", "4", role.role, std::to_string(reply.skin)});
    user.diamond = reply.moneyData.diamond;
    user.newYearMoney = reply.moneyData.newYearMoney;
    user.crystal = reply.moneyData.crystal;
    MarkRank();
}

template <class Use>
void EachPage(MyRoleData& role, int id, Use use) {
    for (auto& page : role.myTalentPageDataList) {
        if (page->row->ID == id) use(*page);
    }
}

// The answer names a talent once for each level that it has now.
void Learn(MyRoleData& role, const S2C_LearnNewTalent& reply) {
    TalentUtil::MakePages(role);
    EachPage(role, reply.talentPageId, [&](MyTalentPageData& page) {
        for (int id : reply.talentIdArray) {
            const auto* row = TalentConfig::Instance->TryGet(id);
            const int level = static_cast<int>(std::ranges::count(reply.talentIdArray, id));
            auto isIt = [&](auto& talent) { return talent->talentId == id; };
            auto talent = std::ranges::find_if(page.myTalentDataList, isIt);
            if (talent != page.myTalentDataList.end()) {
                (*talent)->level = std::max((*talent)->level, level);
            } else if (row) {
                page.myTalentDataList.push_back(std::make_shared<MyTalentData>(row, level));
            }
        }
    });
}

void RaiseTalentLevel(MyRoleData& role, int type) {
    int& level = type == 0 ? role.talentLevel : role.normalTalentLevel;
    const auto* price = FindRow<NewTalentLevelConfig>(TalentUtil::LevelKey(role.role, type, ++level));
    if (price) Pay(price->Moneytype, price->Config);
}

void WarnOfDiamonds(int returnCode) {
    if (returnCode == ApiMessage::NoDiamonds) Warn("钻石不足");
}

// The hero was bought (level 0) or got another star.
template <class Reply>
void Raised(UserDataManager& user, MyRoleData& role, int level, const Reply& reply) {
    AudioClipManager::PlayEffectSound("UI/starLevelUp");
    role.roleLevel = level;
    user.SetMoney(reply.moneyData);
    std::vector<std::string> event{"0", role.role};
    if (level > 0) event = {"0", "1", role.role, std::to_string(level)};
    if (level > 0 && role.role == std::string(user.userChooseHero)) Town::Instance().RecreatePlayer();
    MarkRank();
    LogManager::LogEventToServer(3100, event);
}

void PayReset(const char* setting) {
    if (const auto* price = FindRow<BaseSettingConfig>(setting)) Pay(price->Value3, price->Value4);
}

void HearHeroes() {
    OnRole<S2C_UseSkin>([](auto& user, auto& role, auto& reply) {
        role.curSkin = reply.skin;
        if (role.role == std::string(user.userChooseHero)) Town::Instance().RecreatePlayer();
    });
    OnRole<S2C_UnlockSkin>([](auto& user, auto& role, auto& reply) { UnlockSkin(user, role, reply); });
    OnRole<S2C_AddPropertyPoint>(
        [](auto&, auto& role, auto& reply) { role.myStrengthenIdList.push_back(reply.strengthenId); });
    OnRole<S2C_ResetPropertyPoint>([](auto&, auto& role, auto&) {
        role.myStrengthenIdList.clear();
        PayReset("ResetPropertyPoint");
    });
    OnRole<S2C_LearnNewTalent>([](auto&, auto& role, auto& reply) { Learn(role, reply); });
    OnRole<S2C_ResetNewTalent>([](auto&, auto& role, auto& reply) {
        EachPage(role, reply.talentPageId, [](auto& page) { page.myTalentDataList.clear(); });
        PayReset("ResetTalentPageTalent");
    });
    OnRole<S2C_LevelUpNewTalent>([](auto&, auto& role, auto& reply) {
        RaiseTalentLevel(role, reply.type);
        MarkRank();
    });
    OnRole<S2C_WearTalenPage>(
        [](auto&, auto& role, auto& reply) { TalentUtil::WearPage(role, reply.talentPageId); });
    OnSuccess<S2C_ShortcutUseData>([](auto& user, auto& reply) {
        if (reply.index >= 0 && reply.index < std::ssize(user.shortcutUseDataArrays))
            user.shortcutUseDataArrays[static_cast<size_t>(reply.index)] = reply;
    });
    OnAny<S2C_Powerup>([](auto&, auto& reply) { WarnOfDiamonds(reply.rtCode); });
    OnRole<S2C_Powerup>([](auto& user, auto& role, auto& reply) { Raised(user, role, reply.power, reply); });
    OnAny<S2C_UnlockRole>([](auto&, auto& reply) { WarnOfDiamonds(reply.rtCode); });
    OnRole<S2C_UnlockRole>([](auto& user, auto& role, auto& reply) { Raised(user, role, 0, reply); });
    OnAny<S2C_Assoc>([](auto& user, auto& reply) {
        if (reply.rtCode != ApiMessage::Success) return WarnOf(reply.rtCode);
        user.loginType = AccountKinds::ByEmail;
        UIPanelManager::HidePanel("EmailRegisterNotification");
        Warn("绑定成功");
    });
}

const Hearer registered(&HearHeroes);

}  // namespace

}  // namespace vobrk::Answers
