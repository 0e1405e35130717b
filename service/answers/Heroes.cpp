// Buying heroes, raising them by stars and points, and their talents. All of it counts in battle (Loadout.h).
#include <algorithm>

#include "game/config/GoodsType.h"
#include "game/config/Heroes.h"
#include "game/config/LooksForSale.h"
#include "game/config/MoneyType.h"
#include "game/config/UnlockItem.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skins.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/run/loadouts/HeroAttributes.h"
#include "game/run/loadouts/TalentUtil.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"

namespace vobrk {

namespace {

// Calls `change`, which may refuse, with the hero's record. Refuses for heroes that the player doesn't own.
void ChangeHero(Service& service, const std::string& uid, const std::string& hero,
                const std::function<void(S2C_RoleData&)>& change) {
    service.profiles.Change(uid, [&](S2C_Login& profile) {
        auto role = std::ranges::find(profile.roleData, hero, &S2C_RoleData::role);
        if (role == profile.roleData.end() || role->roleLevel < 0) throw Refused{ApiMessage::HeroIsLocked};
        change(*role);
    });
}

void Pay(Service& service, const std::string& uid, int material, int amount) {
    const bool isShort = material >= 0 && service.accounts.Balance(uid, material) < amount;
    if (isShort && material == static_cast<int>(MoneyType::Diamond)) throw Refused{ApiMessage::NoDiamonds};
    if (material < 0) throw Refused{ApiMessage::WrongRequest};  // not for sale
    Goods::Pay(service, uid, material, amount);
}

void Pay(Service& service, const std::string& uid, const std::vector<Goods::Price>& prices) {
    for (auto [material, amount] : prices) Goods::Pay(service, uid, material, amount);
}

std::vector<Goods::Price> ResetPrice(const char* setting) {
    const BaseSettingConfigRow& row = *BaseSettingConfig::Instance->Get(setting);
    return Goods::Prices(row.Value3, row.Value4);
}

void TellBalances(Service& service, const Session& session, const std::vector<Goods::Price>& prices) {
    std::vector<int> materials;
    for (auto& price : prices) materials.push_back(price.material);
    Goods::TellBalances(service, session, materials);
}

void OnUnlockRole(Service& service, Session& session, const C2S_UnlockRole& request) {
    S2C_UnlockRole reply;
    reply.role = request.role;
    Answer(service, session, reply, [&] {
        const auto* row = PropertyConfig::Instance->TryGet(request.role);
        if (!row || !Heroes::characterNameIndexDic.contains(request.role) ||
            Goods::IsOwned(service, session.uid, static_cast<int>(GoodsType::Character), request.role))
            throw Refused{ApiMessage::WrongRequest};
        Pay(service, session.uid, row->moneyType, row->UnlockNeedDiamond);
        Goods::Give(service, session.uid, static_cast<int>(GoodsType::Character), request.role, 1);
        reply.moneyData = Goods::MoneyOf(service, session.uid);
    });
}

void OnPowerup(Service& service, Session& session, const C2S_Powerup& request) {
    S2C_Powerup reply;
    reply.role = request.role;
    reply.power = request.power;
    Answer(service, session, reply, [&] {
        ChangeHero(service, session.uid, request.role, [&](S2C_RoleData& role) {
            const auto* row = PropertyConfig::Instance->TryGet(request.role + std::to_string(request.power));
            if (request.power != role.roleLevel + 1 || !row) throw Refused{ApiMessage::WrongHeroLevel};
            role.roleLevel = request.power;
            Pay(service, session.uid, row->moneyType, row->UnlockNeedDiamond);
        });
        reply.moneyData = Goods::MoneyOf(service, session.uid);
    });
}

void OnUseSkin(Service& service, Session& session, const C2S_UseSkin& request) {
    S2C_UseSkin reply;
    reply.role = request.role;
    reply.skin = request.skin;
    Answer(service, session, reply, [&] {
        ChangeHero(service, session.uid, request.role, [&](S2C_RoleData& role) {
            if (request.skin != 0 && std::ranges::count(role.skinArray, request.skin) == 0)
                throw Refused{ApiMessage::HasNoSkin};
            role.curSkin = request.skin;
        });
    });
}

void OnUnlockSkin(Service& service, Session& session, const C2S_UnlockSkin& request) {
    S2C_UnlockSkin reply;
    reply.role = request.role;
    reply.skin = request.skin;
    Answer(service, session, reply, [&] {
        ChangeHero(service, session.uid, request.role, [&](S2C_RoleData& role) {
            const auto* row = SkinConfig::Instance->TryGet(request.role + std::to_string(request.skin));
            if (request.skin < 1 || !row || row->UnlockMoneyType == LooksForSale::skinInPacks ||
                row->UnlockMoneyNum.empty())
                throw Refused{ApiMessage::WrongRequest};
            if (std::ranges::count(role.skinArray, request.skin) > 0) throw Refused{ApiMessage::HasSkin};
            Pay(service, session.uid, row->UnlockMoneyType, row->UnlockMoneyNum[0]);
            role.skinArray.push_back(request.skin);
        });
        reply.moneyData = Goods::MoneyOf(service, session.uid);
    });
}

// --- Attribute points

void OnAddPropertyPoint(Service& service, Session& session, const C2S_AddPropertyPoint& request) {
    S2C_AddPropertyPoint reply;
    reply.role = request.role;
    reply.strengthenId = request.strengthenId;
    Answer(service, session, reply, [&] {
        ChangeHero(service, session.uid, request.role, [&](S2C_RoleData& data) {
            const MyRoleData role(data);
            const int attribute = HeroAttributes::Of(data.role, request.strengthenId);
            if (attribute < 0) throw Refused{ApiMessage::WrongAttribute};
            if (role.GetCanAddPropertyNum() < 1) throw Refused{ApiMessage::NoAttributePoints};
            if (HeroAttributes::All[attribute].value(role.GetPropertyRowWithStrengthen()) >=
                HeroAttributes::Highest)
                throw Refused{ApiMessage::AttributeIsFull};
            data.strengthenId.push_back(request.strengthenId);
        });
    });
}

void OnResetPropertyPoint(Service& service, Session& session, const C2S_ResetPropertyPoint& request) {
    S2C_ResetPropertyPoint reply;
    reply.role = request.role;
    const std::vector<Goods::Price> price = ResetPrice("ResetPropertyPoint");
    const bool isDone = Answer(service, session, reply, [&] {
        ChangeHero(service, session.uid, request.role, [](S2C_RoleData& role) {
            if (role.strengthenId.empty()) throw Refused{ApiMessage::WrongRequest};
            role.strengthenId.clear();
        });
        Pay(service, session.uid, price);
    });
    if (isDone) TellBalances(service, session, price);
}

// --- Talents

bool HasSecondPage(const S2C_Login& profile) {
    constexpr int page = static_cast<int>(UnlockItem::SecondTalent);
    if (std::ranges::count(profile.unlockItem, page) > 0) return true;
    return std::ranges::any_of(NewHunterConfig::Instance->rowList(), [&](const NewHunterConfigRow& rank) {
        return rank.ID <= profile.hunterLevel && std::ranges::count(rank.UnlockItemConfig, page) > 0;
    });
}

// The place of this page among the hero's talent pages. Refuses if the account can't use it.
int PageOf(Service& service, const std::string& uid, const MyRoleData& role, int pageId) {
    const auto& pages = role.myTalentPageDataList;
    auto page = std::ranges::find_if(pages, [&](auto& one) { return one->row->ID == pageId; });
    if (page == pages.end()) throw Refused{ApiMessage::NoSuchTalentPage};
    const int place = static_cast<int>(page - pages.begin());
    if (place > 1 || (place == 1 && !HasSecondPage(service.profiles.Of(uid))))
        throw Refused{ApiMessage::TalentPageIsLocked};
    return place;
}

void ChangePage(Service& service, const std::string& uid, const std::string& hero, int pageId,
                const std::function<void(MyRoleData& role, int page)>& change) {
    ChangeHero(service, uid, hero, [&](S2C_RoleData& data) {
        MyRoleData role(data);
        TalentUtil::MakePages(role);
        change(role, PageOf(service, uid, role, pageId));
        data = role.ToRoleData();
    });
}

void OnLevelUpNewTalent(Service& service, Session& session, const C2S_LevelUpNewTalent& request) {
    S2C_LevelUpNewTalent reply;
    reply.role = request.role;
    reply.type = request.type;
    std::vector<Goods::Price> price;
    const bool isDone = Answer(service, session, reply, [&] {
        if (request.type != 0 && request.type != 1) throw Refused{ApiMessage::NoSuchTalentPage};
        ChangeHero(service, session.uid, request.role, [&](S2C_RoleData& role) {
            int& level = request.type == 0 ? role.talentLevel : role.normalTalentLevel;
            const auto* row = NewTalentLevelConfig::Instance->TryGet(
                TalentUtil::LevelKey(role.role, request.type, level + 1));
            if (!row) throw Refused{ApiMessage::NoMoreTalentPoints};
            price = Goods::Prices(row->Moneytype, row->Config);
            level++;
        });
        Pay(service, session.uid, price);
    });
    if (isDone) TellBalances(service, session, price);
}

void OnLearnNewTalent(Service& service, Session& session, const C2S_LearnNewTalent& request) {
    constexpr size_t most = 100;
    S2C_LearnNewTalent reply;
    reply.role = request.role;
    reply.talentPageId = request.talentPageId;
    Answer(service, session, reply, [&] {
        if (request.talentIdArray.empty() || request.talentIdArray.size() > most)
            throw Refused{ApiMessage::WrongRequest};
        ChangePage(service, session.uid, request.role, request.talentPageId, [&](MyRoleData& role, int page) {
            MyTalentPageData& learned = *role.myTalentPageDataList[static_cast<size_t>(page)];
            for (int id : request.talentIdArray) {
                if (std::ranges::count(learned.row->TalentID, id) == 0)
                    throw Refused{ApiMessage::WrongRequest};
                if (role.GetTalentPageCanLevelUpNum(page) < 1) throw Refused{ApiMessage::NoTalentPoints};
                std::string reason;
                const TalentConfigRow& talent = *TalentConfig::Instance->Get(id);
                if (TalentUtil::CanLevelUpTalent(talent, role, page, reason) != TalentUtil::LevelUp::Can)
                    throw Refused{ApiMessage::NeedsOtherTalents};
                TalentUtil::AddTalent(role, page, talent);
            }
            // Lists each talent as often as it has levels, and not only the new ones: the client counts them.
            for (auto& talent : learned.myTalentDataList)
                reply.talentIdArray.insert(reply.talentIdArray.end(), static_cast<size_t>(talent->level),
                                           talent->talentId);
        });
    });
}

void OnWearTalentPage(Service& service, Session& session, const C2S_WearTalenPage& request) {
    S2C_WearTalenPage reply;
    reply.role = request.role;
    reply.talentPageId = request.talentPageId;
    Answer(service, session, reply, [&] {
        ChangePage(service, session.uid, request.role, request.talentPageId,
                   [&](MyRoleData& role, int) { TalentUtil::WearPage(role, request.talentPageId); });
    });
}

void OnResetNewTalent(Service& service, Session& session, const C2S_ResetNewTalent& request) {
    S2C_ResetNewTalent reply;
    reply.role = request.role;
    reply.talentPageId = request.talentPageId;
    const std::vector<Goods::Price> price = ResetPrice("ResetTalentPageTalent");
    const bool isDone = Answer(service, session, reply, [&] {
        ChangePage(service, session.uid, request.role, request.talentPageId, [](MyRoleData& role, int page) {
            if (role.myTalentPageDataList[static_cast<size_t>(page)]->GetTotalLevel() == 0)
                throw Refused{ApiMessage::WrongRequest};
            TalentUtil::ResetTalentPage(role, page);
        });
        Pay(service, session.uid, price);
    });
    if (isDone) TellBalances(service, session, price);
}

// --- Presets

void OnShortcut(Service& service, Session& session, const C2S_ShortcutUseData& request) {
    S2C_ShortcutUseData reply;
    reply.index = request.index;
    reply.tanlentPageindex = request.tanlentPageindex;
    reply.cardPageindex = request.cardPageindex;
    reply.roleName = request.roleName;
    reply.petName = request.petName;
    Answer(service, session, reply, [&] {
        constexpr int cardPages = 15;
        auto owns = [&](GoodsType type, const std::string& name) {
            return Goods::IsOwned(service, session.uid, static_cast<int>(type), name);
        };
        const bool isMeant =
            request.index >= 0 && request.index < BaseSettingConfig::Instance->Get("FastEditNum")->Value1 &&
            request.tanlentPageindex >= 0 && request.tanlentPageindex < 2 && request.cardPageindex >= 0 &&
            request.cardPageindex < cardPages && owns(GoodsType::Character, request.roleName) &&
            (request.petName.empty() || owns(GoodsType::Pet, request.petName));
        if (!isMeant) throw Refused{ApiMessage::WrongRequest};
        service.profiles.Change(session.uid, [&](S2C_Login& profile) {
            auto& presets = profile.shortcutUseDataArray;
            std::erase_if(presets, [&](auto& preset) { return preset.index == request.index; });
            presets.push_back(reply);
        });
    });
}

const MessageHandler unlockRole(&OnUnlockRole), powerup(&OnPowerup), useSkin(&OnUseSkin),
    unlockSkin(&OnUnlockSkin), addPropertyPoint(&OnAddPropertyPoint),
    resetPropertyPoint(&OnResetPropertyPoint), levelUpNewTalent(&OnLevelUpNewTalent),
    learnNewTalent(&OnLearnNewTalent), wearTalentPage(&OnWearTalentPage), resetNewTalent(&OnResetNewTalent),
    shortcut(&OnShortcut);

}  // namespace

}  // namespace vobrk
