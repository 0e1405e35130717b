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

int Finished(const std::string& uid) { return PlayerPrefsManager::GetPlayerPrefs<int>(Key, 0, uid); }
void Note(const std::string& uid, Lessons::Lesson lesson) {
    PlayerPrefsManager::SavePlayerPrefs<int>(Key, Finished(uid) | lesson, uid);
}

// Reports that the prologue is finished, and how many stars were found since.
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
    Note(QuillonNetwork::player().UserId, lesson);
    Flag(lesson) = true;
    Tell(lesson);
}

void Lessons::Take(const S2C_Login& account) {
    const int finished = Finished(account.uid);
    auto take = [&](Lesson lesson, bool isKnown) {
        Flag(lesson) = isKnown || finished & lesson;
        if (Flag(lesson) && !isKnown) Tell(lesson);
    };
    take(Guide, account.isFinishGuide);
    take(Prologue, account.isProloguesuccess);
    // The servers give it once, however often they hear of it.
    if (finished & FirstStar && account.passGameTime == 0) TellPrologue(1);
}

bool Lessons::IsStarDue() {
    const UserDataManager& user = *UserDataManager::Instance();
    return user.isProloguesuccess && user.starNum == 0 && user.passGameTime == 0 &&
           !(Finished(QuillonNetwork::player().UserId) & FirstStar);
}

void Lessons::FindStar() {
    Note(QuillonNetwork::player().UserId, FirstStar);
    TellPrologue(1);
}

}  // namespace vobrk
