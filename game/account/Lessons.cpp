#include "game/account/Lessons.h"

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/LoginMessages.h"

namespace vobrk {

namespace {

constexpr auto Key = PlayerPrefsKey::FinishedLessons;

// With what has been found since.
void TellPrologue(int stars) {
    C2S_PrologueSuccess message;
    message.isProloguesuccess = true;
    message.materialId = static_cast<int>(MoneyType::Star);
    message.num = stars;
    Send(message);
}

void Tell(Lessons::Lesson lesson) { lesson == Lessons::Guide ? Send(C2S_FinishGuide()) : TellPrologue(0); }

bool& Flag(Lessons::Lesson lesson) {
    UserDataManager& user = *UserDataManager::Instance();
    return lesson == Lessons::Guide ? user.isFinishGuide : user.isProloguesuccess;
}

}  // namespace

void Lessons::Finish(Lesson lesson) {
    const std::string& uid = QuillonNetwork::player().UserId;
    const int finished = PlayerPrefsManager::GetPlayerPrefs<int>(Key, 0, uid);
    PlayerPrefsManager::SavePlayerPrefs<int>(Key, finished | lesson, uid);
    Flag(lesson) = true;
    Tell(lesson);
}

void Lessons::Take(const S2C_Login& account) {
    const int finished = PlayerPrefsManager::GetPlayerPrefs<int>(Key, 0, account.uid);
    auto take = [&](Lesson lesson, bool isKnown) {
        Flag(lesson) = isKnown || finished & lesson;
        if (Flag(lesson) && !isKnown) Tell(lesson);
    };
    take(Guide, account.isFinishGuide);
    take(Prologue, account.isProloguesuccess);
}

bool Lessons::IsStarDue() {
    const UserDataManager& user = *UserDataManager::Instance();
    return user.isProloguesuccess && user.starNum == 0 && user.passCountConfigSet.empty();
}

void Lessons::FindStar() { TellPrologue(1); }

}  // namespace vobrk
