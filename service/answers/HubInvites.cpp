// What players get for inviting others and for having been invited.
#include <algorithm>

#include "engine/base/Text.h"
#include "game/config/Endings.h"
#include "game/config/Inviting.h"
#include "game/config/tables/Activities.h"
#include "game/protocol/messages/InvitationMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/ListGoods.h"
#include "service/kit/ModeRun.h"
#include "service/kit/Periods.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

using Periods::Ever;

enum Type { Inviter, Invited };  // as InviteConfig has them
enum State { Open, Done, Taken };

constexpr int box = 3078;
const std::string wins = "invited: wins", together = "invited: with the inviter", boxes = "inviter: boxes";

const KeptTable byInviter("CREATE INDEX IF NOT EXISTS accounts_by_inviter ON accounts(bindCode)");

struct Invitations {
    Service& service;
    const std::string& uid;
    const std::string inviter = service.accounts.Find(uid).value().bindCode;
    const int rank = service.profiles.Of(uid).hunterLevel;

    int Number(const std::string& player, const std::string& name) const {
        return static_cast<int>(Periods::Number(service, player, name, Ever));
    }
    // Counts invited friends who stayed or, with `deed`, who did that at least once. It stops where more of
    // them bring no more. Since anybody may name anybody as the inviter, there may be very many, and they are
    // counted each time that the account is sent.
    int Friends(const std::string& deed = "") const {
        constexpr int mostSeen = 1000;
        int count = 0;
        for (auto& row :
             service.database.Run("SELECT uid FROM accounts WHERE bindCode = ? LIMIT ?", {uid, mostSeen})) {
            if (count >= Inviting::mostBoxes) break;
            const std::string player = row.Text(0);
            count += deed.empty() ? service.profiles.Of(player).hunterLevel >= Inviting::firstRank
                                  : Number(player, deed) > 0;
        }
        return count;
    }
    // The progress in a slot; slots count from 1.
    int Progress(Type type, int slot) const {
        if (type == Inviter) return slot == 1 ? Friends() : Friends(slot == 2 ? together : wins);
        return slot == 1 ? rank : Number(uid, slot == 2 ? together : wins);
    }

    static std::string NameOf(Type type, int slot) {
        return Text("{0} {1}: taken", type == Inviter ? "inviter" : "invited", slot);
    }
    static std::vector<const InviteConfigRow*> Stages(Type type, int slot) {
        std::vector<const InviteConfigRow*> rows;
        for (auto& row : InviteConfig::Instance->rowList())
            if (row.InviteType == type && row.Index == slot) rows.push_back(&row);
        std::ranges::stable_sort(rows, {}, &InviteConfigRow::Level);
        return rows;
    }
    static int Slots(Type type) {
        int slots = 0;
        for (auto& row : InviteConfig::Instance->rowList())
            if (row.InviteType == type) slots = std::max(slots, row.Index);
        return slots;
    }
    struct Slot {
        const InviteConfigRow* row;  // the stage that is open
        State state;
    };
    Slot At(Type type, int slot) const {
        const auto stages = Stages(type, slot);
        const auto done = static_cast<size_t>(Number(uid, NameOf(type, slot)));
        if (stages.empty()) throw Refused{ApiMessage::WrongRequest};
        if (done >= stages.size()) return {stages.back(), Taken};
        const bool isDone = CanTake(type) && Progress(type, slot) >= stages[done]->target;
        return {stages[done], isDone ? Done : Open};
    }
    bool CanTake(Type type) const { return type == Inviter ? rank >= Inviting::firstRank : !inviter.empty(); }

    template <class Reply>
    void Tell(Reply& reply) const {
        for (Type type : {Inviter, Invited}) {
            std::vector<int> levels, states;
            for (int slot = 1; slot <= Slots(type); slot++) {
                const Slot at = At(type, slot);
                levels.push_back(at.row->Level);
                states.push_back(at.state);
            }
            (type == Inviter ? reply.eliteTaskLevelArray : reply.tiroTaskLevelArray) = levels;
            (type == Inviter ? reply.eliteTaskStateArray : reply.tiroTaskStateArray) = states;
        }
    }

    int BoxState() const {
        const int opened = Number(uid, boxes);
        return opened >= Inviting::mostBoxes ? Taken : Friends() > opened ? Done : Open;
    }
};

S2C_OpenBox TakeTasks(Service& service, const std::string& uid, int kind, int index) {
    constexpr int all = -1;
    const Invitations invitations{service, uid};
    if (kind != Inviter && kind != Invited) throw Refused{ApiMessage::WrongRequest};
    const Type type = static_cast<Type>(kind);
    if (index != all && (index < 1 || index > Invitations::Slots(type)))
        throw Refused{ApiMessage::WrongRequest};
    S2C_OpenBox goods;
    for (int slot = 1; slot <= Invitations::Slots(type); slot++) {
        const auto at = invitations.At(type, slot);
        if ((index != all && index != slot) || at.state != Done) continue;
        Periods::Add(service, uid, Invitations::NameOf(type, slot), Ever);
        Goods::Add(goods, Goods::Open(service, uid, at.row->BoxID));
    }
    if (goods.typeArray.empty()) throw Refused{ApiMessage::NotDone};
    goods.rtCode = ApiMessage::Success;
    return goods;
}

void Fill(S2C_InviteRefreshView& reply, Service& service, const std::string& uid) {
    const Invitations invitations{service, uid};
    invitations.Tell(reply);
    reply.inviteCode = uid;
    reply.bindCode = invitations.inviter;
    reply.boxState = invitations.BoxState();
    reply.totalGet = invitations.Number(uid, boxes);
}

void OnInviteRefreshView(Service& service, Session& session, const C2S_InviteRefreshView&) {
    S2C_InviteRefreshView reply;
    Answer(service, session, reply, [&] { Fill(reply, service, session.uid); });
}

void OnInviteGetReward(Service& service, Session& session, const C2S_InviteGetReward& request) {
    S2C_InviteGetReward reply;
    reply.type = request.type;
    const bool isTaken = Answer(service, session, reply, [&] {
        reply.itemData = TakeTasks(service, session.uid, request.type, request.index);
        Invitations{service, session.uid}.Tell(reply);
    });
    if (isTaken) Goods::TellBalances(service, session, reply.itemData);
}

void OnInviteGetBox(Service& service, Session& session, const C2S_InviteGetBox&) {
    S2C_OpenBox goods;
    S2C_InviteGetBox reply;
    const bool isTaken = Answer(service, session, reply, [&] {
        const Invitations invitations{service, session.uid};
        const int state = invitations.BoxState();
        if (state != Done) throw Refused{state == Taken ? ApiMessage::Taken : ApiMessage::NotDone};
        reply.totalGet = static_cast<int>(Periods::Add(service, session.uid, boxes, Ever));
        goods = Goods::Open(service, session.uid, box);
        reply.boxState = invitations.BoxState();
        ListGoods(goods, reply);
    });
    if (isTaken) Goods::TellBalances(service, session, goods);
}

const MessageHandler refreshView(&OnInviteRefreshView), getReward(&OnInviteGetReward),
    getBox(&OnInviteGetBox);

const RunHearer runs([](Service& service, const std::string& uid, const C2S_Count& run) {
    const std::string inviter = service.accounts.Find(uid).value().bindCode;
    if (inviter.empty()) return;
    if (run.gameResult == Endings::Passed) Periods::Add(service, uid, wins, Ever);
    if (std::ranges::count(PartyOf(service, uid, run.roomId), inviter) > 0)
        Periods::Add(service, uid, together, Ever);
});

const LoginPart invitations([](Service& service, const std::string& uid, S2C_Login& login) {
    Fill(login.inviteViewInfo, service, uid);
});

}  // namespace

}  // namespace vobrk
