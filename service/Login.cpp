#include <exception>

#include "engine/base/Log.h"
#include "engine/base/PercentCode.h"
#include "game/protocol/ApiMessage.h"
#include "service/AccountSnapshot.h"
#include "service/MessageHandler.h"
#include "service/Service.h"
#include "service/Ticket.h"

namespace vobrk {

namespace {

constexpr int hasNoName = 2002, wrongChannel = 3002, wrongKind = 4002, wrongTicket = 4013,
              playsElsewhere = 4019, cantStore = 5002, unknownAccount = 5005;

// What a client says of itself (AuthenticationValues).
using LoginValues = std::map<std::string, std::string>;

LoginValues ReadQuery(std::string_view query) {
    LoginValues values;
    while (!query.empty()) {
        std::string_view entry = query.substr(0, query.find('&'));
        query.remove_prefix(std::min(query.size(), entry.size() + 1));
        size_t equals = std::min(entry.find('='), entry.size());
        std::string_view value = entry.substr(std::min(entry.size(), equals + 1));
        values[PercentDecode(entry.substr(0, equals))] = PercentDecode(value);
    }
    return values;
}

Account NewAccount(LoginValues& login, int64_t now) {
    Account account;
    account.cid = login["cid"];
    account.appid = login["appid"];
    account.loginType = login["loginType"] == "6" ? 6 : 0;
    account.deviceType = login["deviceType"] == "0" ? 0 : login["deviceType"] == "1" ? 1 : 2;
    account.created = now / 1000;
    return account;
}

struct Refused {
    int returnCode;
};

}  // namespace

void Service::Login(Session& session, const Hashtable& request) {
    LeaveRoom(session, true);
    session.uid.clear();
    session.playSceneState = -1;
    auto* query = request.Find<std::string>(ParameterCode::ClientAuthenticationParams);
    auto* ticket = request.Find<std::string>(ParameterCode::Secret);
    LoginValues login = ReadQuery(query ? *query : "");
    Hashtable answer;
    int returnCode = ApiMessage::Success;
    try {
        session.uid = Admit(login, ticket ? *ticket : "", answer);
        session.deviceId = login["did"];
        answer[ParameterCode::UserId] = session.uid;
        if (accounts.Find(session.uid)->nickname.empty()) returnCode = hasNoName;
    } catch (const Refused& refused) {
        returnCode = refused.returnCode;
    } catch (const std::exception& error) {
        Log::Error("a login failed: {0}", error.what());
        returnCode = cantStore;
    }
    session.connection.Send({Packet::Kind::Response, OperationCode::Authenticate, answer}, {.encrypt = true});
    SendAccount(session, returnCode);
}

// Answers who it is. A new ticket, when there is one, goes into `answer`.
std::string Service::Admit(LoginValues& login, const std::string& ticket, Hashtable& answer) {
    const std::string &kind = login["loginType"], &cid = login["cid"];
    if (login["token"] != settings.accessToken) throw Refused{wrongTicket};
    const Account* known = nullptr;
    if (kind == "-1") {
        known = accounts.Find(login["uid"]);
        if (!known) throw Refused{unknownAccount};
    } else if (kind == "6") {
        if (cid.empty()) throw Refused{wrongChannel};
        known = accounts.FindByChannel(cid);
    } else if (kind != "0") {
        throw Refused{wrongKind};
    }
    if (!known) {
        Account account = NewAccount(login, Now());
        std::string fresh = NewTicket();
        account.ticketHash = TicketHash(fresh);
        answer[ParameterCode::Secret] = fresh;
        return accounts.Add(account).uid;
    }

    std::string uid = known->uid;
    if (TicketHash(ticket) != known->ticketHash) {
        // The answer with the first ticket may have been lost. Until the account has a name there is
        // nothing in it, so its channel may ask for another one.
        if (kind != "6" || !known->nickname.empty()) throw Refused{wrongTicket};
        std::string fresh = NewTicket();
        accounts.Change(uid, [&](Account& account) { account.ticketHash = TicketHash(fresh); });
        answer[ParameterCode::Secret] = fresh;
    }
    if (Session* other = FindSession(uid)) {
        if (other->deviceId != login["did"]) throw Refused{playsElsewhere};
        // The same device comes back before we have noticed that it was gone. Should it be a second game
        // there, then the first one is told not to come back.
        LeaveRoom(*other, true);
        other->uid.clear();
        SendAccount(*other, playsElsewhere);
        other->connection.Close();
    }
    return uid;
}

void Service::SendAccount(Session& session, int returnCode) {
    const Account* account = accounts.Find(session.uid);
    S2C_Login login = account ? Snapshot(*account, Now()) : S2C_Login();
    login.rtCode = static_cast<int16_t>(returnCode);
    Tell(session, login);
}

}  // namespace vobrk
