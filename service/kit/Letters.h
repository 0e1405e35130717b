#pragma once
#include "game/protocol/messages/MailMessages.h"
#include "service/Goods.h"

// The game's letters to its players. A letter stays for 30 days, and its contents can be taken once.
namespace vobrk::Letters {

// Returns the letter in the form for the client. If the player is there, send it after the answer; other
// players get it at their next login. Title and text may be terms of "Letters/", with the value for their {0}
// after a '|': the client translates them.
S2C_MailData Send(Service& service, const std::string& uid, const std::string& title, const std::string& text,
                  const std::vector<Goods::Good>& goods);

std::vector<S2C_MailData> Of(Service& service, const std::string& uid);
void Read(Service& service, const std::string& uid, int letter);
S2C_OpenBox Open(Service& service, const std::string& uid, int letter);
void Remove(Service& service, const std::string& uid, int letter);  // not while it holds something

}  // namespace vobrk::Letters
