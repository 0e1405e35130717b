#include <algorithm>

#include "game/account/TimeTexts.h"
#include "game/account/Town.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skins.h"
#include "game/config/tables/Talents.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk::Answers {

namespace {

void MarkRank() {
    Mark("LobbyUI_PlayerLevel");
    Raise(EventName::RedImageEvent::NewHunter);
}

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

// Accounts without any talent have no pages yet.
void MakePages(MyRoleData& role) {
    const std::vector<int>* ids = role.GetTalentPage();
    for (size_t i = 0; ids && i < ids->size(); i++) {
        if (!FindRow<TalentPageConfig>((*ids)[i])) continue;
        TalentPageData page;
        page.id = (*ids)[i];
        page.isWear = i == 0 || i == 2;
        role.myTalentPageDataList.push_back(std::make_shared<MyTalentPageData>(page));
    }
}

// The answer names a talent once for each level that it has now.
void Learn(MyRoleData& role, const S2C_LearnNewTalent& reply) {
    if (role.myTalentPageDataList.empty()) MakePages(role);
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

void PayTalentLevel(const UserDataManager& user, const MyRoleData& role, int type) {
    const int key =
        10000 * (user.characterNameIndexDic.at(role.role) + 1) + 1000 * type + role.talentLevel + 1;
    if (const auto* price = FindRow<NewTalentLevelConfig>(key)) Pay(price->Moneytype, price->Config);
}

void PayReset(const char* setting) {
    if (const auto* price = FindRow<BaseSettingConfig>(setting)) Pay(price->Value3, price->Value4);
}

void Hear() {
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
    OnRole<S2C_LevelUpNewTalent>([](auto& user, auto& role, auto& reply) {
        PayTalentLevel(user, role, reply.type);
        reply.type == 0 ? role.talentLevel++ : role.normalTalentLevel++;
        MarkRank();
    });
    OnRole<S2C_WearTalenPage>([](auto&, auto& role, auto& reply) {
        auto& pages = role.myTalentPageDataList;
        for (size_t i = 0; i < pages.size(); i++)
            pages[i]->isWear = pages[i]->row->ID == reply.talentPageId || i == 2;
    });
}

const Hearer heroes(&Hear);

}  // namespace

}  // namespace vobrk::Answers
