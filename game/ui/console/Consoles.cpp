#include "engine/base/Kinds.h"
#include "engine/base/MainThread.h"
#include "game/protocol/MessageClass.h"
#include "game/protocol/NetSystemManager.h"
#include "game/ui/console/GuiConsole.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<LogGuiConsole> ofLog;
const Kinds<Component>::Of<NetGuiConsole> ofMessages;

}  // namespace

void LogGuiConsole::Awake() {
    GuiConsole::Awake();
    hook = Log::AddHook([self = Ref(this)](Log::Level level, const std::string& line) {
        MainThread::Post([=] {
            if (self) self->HandleLog({line, level});
        });
    });
}

void NetGuiConsole::Awake() {
    GuiConsole::Awake();
    NetSystemManager::OnMessage().Add(On(this, &NetGuiConsole::OnMessage));
}

void NetGuiConsole::OnMessage(const BaseProtocol& message, bool isSent) {
    std::vector<Line> fields;
    for (const std::string& line : Split(NetSystemManager::ProtocolToString(message), '\n')) {
        const size_t tabs = line.find_first_not_of('\t');
        if (tabs != line.npos) fields.push_back({std::string(4 * tabs, ' ') + line.substr(tabs)});
    }
    HandleLog({Text("{0} {1}", isSent ? "→" : "←", MessageClass::Find(message.code()).name)}, fields);
}

}  // namespace vobrk
