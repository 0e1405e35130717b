#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace vobrk {

// What the service keeps of a player.
struct Account {
    std::string uid;
    std::string nickname;    // empty until the player has chosen one
    std::string ticketHash;  // whoever has the ticket may log in
    std::string cid;         // its id at its channel
    std::string appid;
    int loginType = 0;
    int deviceType = 0;
    int64_t created = 0;   // Unix time
    std::string bindCode;  // who invited the player
    std::vector<std::string> friends;
    std::map<int, int> balances;    // by material; 0 to 4 are the currencies
    std::set<std::string> settled;  // rooms whose result has been credited
};

// All accounts, in one file that holds after every change either the old or the new state.
class Accounts {
public:
    explicit Accounts(std::string fileName);

    const Account* Find(const std::string& uid) const;
    const Account* FindByName(const std::string& nickname) const;
    const Account* FindByChannel(const std::string& cid) const;

    // Each throws when the file can't be written, and then nothing has changed.
    const Account& Add(Account account);  // gives it its uid
    void Change(const std::string& uid, const std::function<void(Account&)>& change);
    void Befriend(const std::string& uid, const std::string& other, bool areFriends);

private:
    void Write(const std::function<void()>& change);

    std::string fileName;
    std::map<std::string, Account> all;  // by uid
};

}  // namespace vobrk
