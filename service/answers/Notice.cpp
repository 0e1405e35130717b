// The operator's notice: the lines of a file run across the town each time that the file changes. Players who
// come later read them on arrival, until the file is empty.
#include "engine/base/Text.h"
#include "engine/platform/SaveFiles.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "service/MessageHandler.h"
#include "service/Service.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

const ClockHearer notice([](Service&, Session& session) {
    constexpr int times = 2;
    std::string text = SaveFiles::Load("Service/notice.txt").value_or("");
    std::erase(text, '\r');
    if (std::exchange(session.notice, text) == text) return;
    for (const std::string& line : Split(text, '\n')) {
        if (line.find_first_not_of(" \t") == line.npos) continue;
        S2C_ServerSpeaker news;
        news.content = line;
        news.time = times;
        Tell(session, news);
    }
});

}  // namespace

}  // namespace vobrk
