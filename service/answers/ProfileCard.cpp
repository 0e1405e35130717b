// What players may see of each other: face, name, rank, looks, and how much they have collected.
#include <algorithm>

#include "game/config/RelicPrices.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Relics.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/run/loadouts/RelicStrength.h"
#include "service/answers/Profile.h"
#include "service/kit/Answer.h"

namespace vobrk {

namespace {

void ShowHero(Service& service, const std::string& uid, const S2C_Login& profile,
              S2C_CheckCharacterInfo& card) {
    card.characterName = Profile::HeroOf(service, uid, profile);
    for (const S2C_RoleData& role : profile.roleData) {
        card.characterSkinNum += Profile::SkinsOf(role);
        if (role.role == card.characterName) card.characterSkin = std::to_string(role.curSkin);
    }
}

void ShowRelics(const S2C_Login& profile, S2C_CheckCharacterInfo& card) {
    constexpr int threeStars = 3;
    card.characterRelicsScore = Profile::RelicsScoreOf(profile);
    card.characterRelicsSetStar = -1;
    for (const RelicsSetConfigRow& set : RelicsSetConfig::Instance->rowList()) {
        const int star = RelicStrength::StarOf(set, profile.relicData);
        if (star < 0) continue;
        card.characterRelicsSetNum++;
        card.characterRelicsSet3StarsNum += star >= threeStars;
        card.characterRelicsSetAwakeNum += star >= RelicPrices::mostStars;
        if (star <= card.characterRelicsSetStar) continue;
        card.characterRelicsSetStar = star;
        card.characterRelicsSetID = set.RelicsSetID;
    }
}

void ShowPets(Service& service, const std::string& uid, const S2C_Login& profile,
              S2C_CheckCharacterInfo& card) {
    for (const S2C_PetData& pet : profile.petdata) {
        if (pet.iswear) card.characterPetID = pet.petid;
        card.characterPetSigilNum +=
            static_cast<int>(std::ranges::count_if(pet.petgemarray, [](int sigil) { return sigil > 0; }));
    }
    for (auto& [id, count] : service.accounts.Balances(uid))
        if (PetSigilConfig::Instance->ContainsKey(id)) card.characterPetSigilNum += count;
}

void OnCheckCharacterInfo(Service& service, Session& session, const C2S_CheckCharacterInfo& request) {
    S2C_CheckCharacterInfo reply;
    Answer(service, session, reply, [&] {
        const auto account = service.accounts.Find(request.uid);
        if (!account || account->nickname.empty()) throw Refused{ApiMessage::NoSuchPlayer};
        const S2C_Login profile = service.profiles.Of(account->uid);
        reply.uid = account->uid;
        reply.roomNickName = account->nickname;
        reply.characterHead = profile.playerHead;
        reply.characterHeadFrame = profile.playerHeadFrame;
        reply.characterTitle = profile.playerTitle;
        reply.characterHunterLevel = profile.hunterLevel;
        reply.characterTrailEffect = profile.curTrailEffect;
        reply.characterTrailEffectNum = static_cast<int>(profile.trailEffectArray.size());
        reply.characterPlayerEffectNum = static_cast<int>(profile.outEffectArray.size());
        reply.characterCardLevel = Profile::CardLevelsOf(profile);
        ShowHero(service, account->uid, profile, reply);
        ShowRelics(profile, reply);
        ShowPets(service, account->uid, profile, reply);
    });
}

const MessageHandler checkCharacterInfo(&OnCheckCharacterInfo);

}  // namespace

int Profile::SkinsOf(const S2C_RoleData& role) {
    return static_cast<int>(std::ranges::count_if(role.skinArray, [](int skin) { return skin > 0; }));
}

int Profile::RelicsScoreOf(const S2C_Login& profile) {
    std::map<int, int> conditions;
    const S2C_RelicsCondition& met = profile.relicCondition;
    for (size_t i = 0; i < std::min(met.conditionID.size(), met.num.size()); i++)
        conditions[met.conditionID[i]] = met.num[i];
    return static_cast<int>(RelicStrength::ScoreOf(profile.relicData, conditions));
}

int Profile::CardLevelsOf(const S2C_Login& profile) {
    int levels = 0;
    for (const NewCardData& card : profile.newCardDataArray) {
        const auto* row = CardConfig::Instance->TryGet(card.newCardPackageConfig);
        if (row && !row->IsCollect) levels += std::max(card.level, 0);
    }
    return levels;
}

}  // namespace vobrk
