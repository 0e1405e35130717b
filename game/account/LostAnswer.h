#pragma once
#include "game/account/answers/Hearer.h"
#include "game/protocol/NetSystemManager.h"

// What a request has brought when the line broke before its answer: the account has it then, and nobody has
// seen it. So what there was is noted before, and what has come since is shown behind the next login, also
// after the game was closed. `Awaited` does so for all that it asks.
//     LostAnswer::Expect<S2C_FactorData>();
//     Send(request);
namespace vobrk::LostAnswer {

void Expect();
void ExpectMore();  // beside what is awaited already
void Came();        // there is nothing more to show
void Tell();

// Only this answer ends it, whoever still waits for it. Behind a login many are told that nobody has asked
// for.
void ExpectFrom(const Answers::Hearer& answer);
void CameFrom(const Answers::Hearer& answer);

template <class Reply>
inline const Answers::Hearer answer{[] {
    NetSystemManager::AddListener<Reply>(Listener<Reply>([](const Reply&) { CameFrom(answer<Reply>); }));
}};

template <class Reply>
void Expect() {
    ExpectFrom(answer<Reply>);
}

}  // namespace vobrk::LostAnswer
