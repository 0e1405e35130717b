// How others see an account: its face, frame, title and emojis, how it appears, its trail and its ark. Only
// the title counts in battle.
#include <algorithm>

#include "game/config/GoodsType.h"
#include "game/config/LooksForSale.h"
#include "game/config/PlainLooks.h"
#include "game/config/tables/Effects.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

using Strings = BaseProtocol::Strings;

bool Owns(const S2C_Login& profile, GoodsType type, const std::string& id) {
    return Goods::IsOwned(profile, static_cast<int>(type), id);
}

// --- What players wear until they choose

const std::vector<std::string>& FirstArk() {
    static const std::vector<std::string> none;
    const auto ships = ShipEffectConfig::Instance->rowList();
    return ships.empty() ? none : ships.front().ShipItemEffectID;
}

void Dress(S2C_Login& profile) {
    const Strings& emojis = profile.headInfo.playerEmojiArray;
    for (size_t slot = profile.playerEmoji.size();
         slot < std::min<size_t>(PlainLooks::emojiSlots, emojis.size()); slot++)
        profile.playerEmoji.push_back(emojis[slot]);
    const auto& ark = FirstArk();
    for (size_t part = profile.curShipEffect.size(); part < ark.size(); part++)
        profile.curShipEffect.push_back(ark[part]);
    if (profile.curOutEffect.empty()) profile.curOutEffect = "0";
    if (profile.curTrailEffect.empty()) profile.curTrailEffect = "OriginEffect";
}

const LoginPart worn([](Service&, const std::string&, S2C_Login& login) { Dress(login); });

// --- Faces, frames, titles and emojis

void OnHeadInfoRefreshView(Service& service, Session& session, const C2S_HeadInfoRefreshView&) {
    S2C_HeadInfoRefreshView reply;
    Answer(service, session, reply, [&] {
        const auto own = service.profiles.Of(session.uid).headInfo;
        reply.playerHeadArray = own.playerHeadArray;
        reply.playerHeadFrameArray = own.playerHeadFrameArray;
        reply.playerEmojiArray = own.playerEmojiArray;
        reply.playerTitleArray = own.playerTitleArray;
    });
}

template <class Reply>
void Wear(Service& service, Session& session, GoodsType type, BaseProtocol::String S2C_Login::*worn,
          const BaseProtocol::String& wanted, BaseProtocol::String Reply::*told) {
    Reply reply;
    Answer(service, session, reply, [&] {
        service.profiles.Change(session.uid, [&](S2C_Login& profile) {
            if (!Owns(profile, type, wanted)) throw Refused{ApiMessage::WrongRequest};
            profile.*worn = wanted;
        });
        reply.*told = wanted;
    });
}

void OnChangePlayerHead(Service& service, Session& session, const C2S_ChangePlayerHead& request) {
    Wear(service, session, GoodsType::Head, &S2C_Login::playerHead, request.newHead,
         &S2C_ChangePlayerHead::newHead);
}
void OnChangePlayerHeadFrame(Service& service, Session& session, const C2S_ChangePlayerHeadFrame& request) {
    Wear(service, session, GoodsType::HeadFrame, &S2C_Login::playerHeadFrame, request.newHeadFrame,
         &S2C_ChangePlayerHeadFrame::newHeadFrame);
}
void OnChangePlayerTitle(Service& service, Session& session, const C2S_ChangePlayerTitle& request) {
    Wear(service, session, GoodsType::Title, &S2C_Login::playerTitle, request.newTitle,
         &S2C_ChangePlayerTitle::newTitle);
}

// Some emojis are owned only for a limited time.
bool MaySend(const S2C_Login& profile, const std::string& emoji, int64_t now) {
    return Owns(profile, GoodsType::Emoji, emoji) ||
           std::ranges::any_of(profile.limitedInfoData, [&](const S2C_LimitedInfoData& one) {
               return one.type == static_cast<int>(GoodsType::Emoji) && one.id == emoji &&
                      one.limitedTime > now / 1000;
           });
}

void OnChangePlayerEmoji(Service& service, Session& session, const C2S_ChangePlayerEmoji& request) {
    S2C_ChangePlayerEmoji reply;
    Answer(service, session, reply, [&] {
        service.profiles.Change(session.uid, [&](S2C_Login& profile) {
            Dress(profile);
            const int slot = request.newEmojiIndex;
            if (slot < 0 || slot >= std::ssize(profile.playerEmoji) ||
                !MaySend(profile, request.newEmoji, service.Now()))
                throw Refused{ApiMessage::WrongRequest};
            profile.playerEmoji[static_cast<size_t>(slot)] = request.newEmoji;
            reply.newEmoji = profile.playerEmoji;
        });
        reply.newEmojiIndex = request.newEmojiIndex;
    });
}

// --- The ark, appearing, trails

bool IsPartAt(size_t place, const std::string& id) {
    return std::ranges::any_of(ShipEffectConfig::Instance->rowList(), [&](const ShipEffectConfigRow& ship) {
        return place < ship.ShipItemEffectID.size() && ship.ShipItemEffectID[place] == id;
    });
}

// Panels also send parts that the player only tries on: there the old parts stay.
void Refit(S2C_Login& profile, const Strings& wanted, S2C_EquipEffect& reply) {
    Dress(profile);
    if (wanted.size() != profile.curShipEffect.size()) throw Refused{ApiMessage::WrongRequest};
    for (size_t place = 0; place < wanted.size(); place++) {
        if (!IsPartAt(place, wanted[place])) throw Refused{ApiMessage::WrongRequest};
        if (Owns(profile, GoodsType::ShipEffect, wanted[place])) {
            profile.curShipEffect[place] = wanted[place];
        } else if (profile.curShipEffect[place] != wanted[place]) {
            reply.UnlockShipEffectId.push_back(wanted[place]);
        }
    }
    reply.curShipEffectId = profile.curShipEffect;
}

void OnEquipEffect(Service& service, Session& session, const C2S_EquipEffect& request) {
    S2C_EquipEffect reply;
    Answer(service, session, reply, [&] {
        const bool isOut = !request.curOutEffectId.empty(), isArk = !request.curShipEffectId.empty(),
                   isTrail = !request.curTrailEffectId.empty();
        if (isOut + isArk + isTrail != 1) throw Refused{ApiMessage::WrongRequest};
        service.profiles.Change(session.uid, [&](S2C_Login& profile) {
            if (isArk) return Refit(profile, request.curShipEffectId, reply);
            const std::string wanted = isOut ? request.curOutEffectId : request.curTrailEffectId;
            if (!Owns(profile, isOut ? GoodsType::BirthEffect : GoodsType::TrailEffect, wanted))
                throw Refused{ApiMessage::WrongRequest};
            (isOut ? profile.curOutEffect : profile.curTrailEffect) = wanted;
            (isOut ? reply.curOutEffectId : reply.curTrailEffectId) = wanted;
        });
    });
}

void OnBirthAndReliveEffectBuy(Service& service, Session& session,
                               const C2S_BirthAndReliveEffectBuy& request) {
    constexpr int kind = static_cast<int>(GoodsType::BirthEffect);
    S2C_BirthAndReliveEffectBuy reply;
    int money = 0;
    const bool isDone = Answer(service, session, reply, [&] {
        const auto* row = BirthAndEesurrectionEffectConfig::Instance->TryGet(request.effectId);
        if (!row || row->EffectType != LooksForSale::effectForMoney) throw Refused{ApiMessage::NotForSale};
        if (Goods::IsOwned(service, session.uid, kind, row->ID)) throw Refused{ApiMessage::HasEffect};
        money = row->NeedNumType;
        Goods::Pay(service, session.uid, money, row->NeedNum);
        Goods::Give(service, session.uid, kind, row->ID, 1);
        reply.outEffectArray = service.profiles.Of(session.uid).outEffectArray;
        reply.typeArray = {kind, money};
        reply.configArray = {row->ID, ""};
        reply.numArray = {1, -row->NeedNum};
    });
    if (isDone) Goods::TellBalances(service, session, std::vector{money});
}

const MessageHandler headInfoRefreshView(&OnHeadInfoRefreshView), changePlayerHead(&OnChangePlayerHead),
    changePlayerHeadFrame(&OnChangePlayerHeadFrame), changePlayerTitle(&OnChangePlayerTitle),
    changePlayerEmoji(&OnChangePlayerEmoji), equipEffect(&OnEquipEffect),
    birthAndReliveEffectBuy(&OnBirthAndReliveEffectBuy);

}  // namespace

}  // namespace vobrk
