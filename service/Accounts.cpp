#include "service/Accounts.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Account, uid, nickname, ticketHash, cid, appid, loginType,
                                                deviceType, created, bindCode, friends, balances, settled)

namespace {

constexpr int firstUid = 10000001;

template <class All, class Test>
const Account* First(const All& all, Test test) {
    auto found = std::ranges::find_if(all, [&](auto& entry) { return test(entry.second); });
    return found == all.end() ? nullptr : &found->second;
}

void SetFriend(Account& account, const std::string& other, bool isFriend) {
    std::erase(account.friends, other);
    if (isFriend) account.friends.push_back(other);
}

}  // namespace

Accounts::Accounts(std::string fileName) : fileName(std::move(fileName)) {
    auto text = SaveFiles::Load(this->fileName);
    if (!text) return;
    try {
        all = nlohmann::json::parse(*text).get<decltype(all)>();
    } catch (const nlohmann::json::exception& error) {
        Log::Error("{0}: {1}", this->fileName, error.what());
        SaveFiles::SetAside(this->fileName);
    }
}

const Account* Accounts::Find(const std::string& uid) const {
    auto account = all.find(uid);
    return account == all.end() ? nullptr : &account->second;
}

const Account* Accounts::FindByName(const std::string& nickname) const {
    return First(all, [&](const Account& account) { return account.nickname == nickname; });
}

const Account* Accounts::FindByChannel(const std::string& cid) const {
    return First(all, [&](const Account& account) { return account.cid == cid; });
}

const Account& Accounts::Add(Account account) {
    auto number = firstUid + all.size();
    while (all.contains(std::to_string(number))) number++;  // the file may have gaps
    std::string uid = account.uid = std::to_string(number);
    Write([&] { all.emplace(uid, std::move(account)); });
    return all.at(uid);
}

void Accounts::Change(const std::string& uid, const std::function<void(Account&)>& change) {
    Write([&] { change(all.at(uid)); });
}

void Accounts::Befriend(const std::string& uid, const std::string& other, bool areFriends) {
    Write([&] {
        SetFriend(all.at(uid), other, areFriends);
        SetFriend(all.at(other), uid, areFriends);
    });
}

void Accounts::Write(const std::function<void()>& change) {
    auto before = all;
    try {
        change();
        SaveFiles::Save(fileName, nlohmann::json(all).dump(1));
    } catch (...) {
        all = std::move(before);
        throw;
    }
}

}  // namespace vobrk
