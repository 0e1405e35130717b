#include "service/answers/EnergyBoxes.h"

#include <algorithm>

#include "game/config/tables/RewardBoxes.h"
#include "game/protocol/ApiMessage.h"
#include "service/Goods.h"
#include "service/MessageHandler.h"
#include "service/kit/Leftovers.h"
#include "service/kit/Periods.h"

namespace vobrk {

namespace {

using Periods::Period, Periods::Daily, Periods::Weekly;  // as EnergyTreasureBoxConfig names them
enum State { Short, Ready, Taken };

// The energy that an account has gathered on this day or in this week, and how many chests it has opened with
// it. Chests are opened in their order.
class Gathered {
public:
    Gathered(Service& service, const std::string& uid, Period kind)
        : service(service), uid(uid), name(kind == Daily ? "day's " : "week's "), kind(kind) {
        energy = static_cast<int>(service.profiles.Number(uid, name + "energy"));
        taken = static_cast<int>(service.profiles.Number(uid, name + "chests"));
        if (service.profiles.Number(uid, name + "date") == Periods::Of(kind, service.Now())) return;
        while (const EnergyTreasureBoxConfigRow* chest = Next()) {
            left.push_back(chest);
            taken++;
        }
        energy = taken = 0;
    }
    void Save() const {
        service.profiles.SetNumber(uid, name + "date", Periods::Of(kind, service.Now()));
        service.profiles.SetNumber(uid, name + "energy", energy);
        service.profiles.SetNumber(uid, name + "chests", taken);
    }
    std::vector<int> States() const {
        std::vector<int> states;
        for (const EnergyTreasureBoxConfigRow* chest : Chests()) {
            const bool isTaken = std::ssize(states) < taken;
            states.push_back(isTaken ? Taken : energy >= chest->NeedEnergy ? Ready : Short);
        }
        return states;
    }
    const EnergyTreasureBoxConfigRow* Next() const {
        const auto chests = Chests();
        const bool isReady =
            taken < std::ssize(chests) && energy >= chests[static_cast<size_t>(taken)]->NeedEnergy;
        return isReady ? chests[static_cast<size_t>(taken)] : nullptr;
    }

    int energy = 0, taken = 0;
    std::vector<const EnergyTreasureBoxConfigRow*> left;  // of the last day or week, which is over

private:
    std::vector<const EnergyTreasureBoxConfigRow*> Chests() const {
        std::vector<const EnergyTreasureBoxConfigRow*> chests;
        for (auto& row : EnergyTreasureBoxConfig::Instance->rowList()) {
            if (row.RewardType == kind) chests.push_back(&row);
        }
        return chests;
    }

    Service& service;
    const std::string& uid;
    const std::string name;
    const Period kind;
};

std::vector<Goods::Good> GoodsIn(const EnergyTreasureBoxConfigRow& chest) {
    return Goods::GoodsOf(chest.Type, chest.ItemConfig, chest.Num);
}

S2C_OpenBox OpenNext(Service& service, const std::string& uid, int kind) {
    if (kind != Daily && kind != Weekly) throw Refused{ApiMessage::WrongRequest};
    Gathered gathered(service, uid, static_cast<Period>(kind));
    const EnergyTreasureBoxConfigRow* chest = gathered.Next();
    if (!chest) throw Refused{ApiMessage::WrongRequest};
    gathered.taken++;
    gathered.Save();
    return Goods::Give(service, uid, GoodsIn(*chest));
}

std::vector<Goods::Good> LeftClosed(Service& service, const std::string& uid) {
    std::vector<Goods::Good> goods;
    for (Period kind : {Daily, Weekly}) {
        const Gathered gathered(service, uid, kind);
        for (const EnergyTreasureBoxConfigRow* chest : gathered.left)
            std::ranges::copy(GoodsIn(*chest), std::back_inserter(goods));
        if (!gathered.left.empty()) gathered.Save();
    }
    return goods;
}

void OnGetAbyssBox(Service& service, Session& session, const C2S_GetAbyssBox& request) {
    constexpr int onlyAsks = -1;
    if (request.rewardType == onlyAsks) return Tell(session, EnergyBoxes::Of(service, session.uid));
    S2C_GetAbyssBox reply;
    reply.rtCode = service.Step([&] { reply.boxData = OpenNext(service, session.uid, request.rewardType); });
    reply.abyssBoxInfoData = EnergyBoxes::Of(service, session.uid);
    Tell(session, reply);
}

const MessageHandler getAbyssBox(&OnGetAbyssBox);
const Leftovers::Left left(&LeftClosed);

}  // namespace

S2C_AbyssBoxInfoData EnergyBoxes::Of(Service& service, const std::string& uid) {
    const Gathered day(service, uid, Daily), week(service, uid, Weekly);
    S2C_AbyssBoxInfoData data;
    data.rtCode = ApiMessage::Success;
    data.curNum = day.energy;
    data.curWeekendNum = week.energy;
    data.dayState = day.States();
    data.weekendState = week.States();
    data.isMulti = 1;
    return data;
}

void EnergyBoxes::Fill(Service& service, const std::string& uid, int energy) {
    Leftovers::Send(service, uid);
    for (Period kind : {Daily, Weekly}) {
        Gathered gathered(service, uid, kind);
        gathered.energy += energy;
        gathered.Save();
    }
}

}  // namespace vobrk
