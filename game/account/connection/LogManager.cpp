#include "game/account/connection/LogManager.h"

#include <algorithm>
#include <memory>

#include "engine/base/Kept.h"
#include "engine/base/MainThread.h"
#include "engine/base/PercentCode.h"
#include "engine/platform/WebSender.h"
#include "game/boot/EventAddress.h"
#include "game/config/tables/Settings.h"
#include "game/core/SceneName.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

struct LogState {
    WebSender sender;
    std::string lastErrorMessage;
};
Kept<LogState> logState{Lifetime::Process};

void SendRequest(const WebRequest& request, bool isRepeated = false) {
    logState->sender.Send(request, [request, isRepeated](const WebAnswer& answer) {
        bool hasArrived = request.body ? answer.status != 0 : answer.IsSuccess();
        if (!hasArrived && !isRepeated) SendRequest(request, true);
    });
}

void ReportError(const std::string& message) {
    if (message == logState->lastErrorMessage) return;
    logState->lastErrorMessage = message;
    Room* room = QuillonNetwork::room();
    std::string text = Text("{0}|{1}|{2}|{3}", message, room ? room->Name : "", SceneName::current(),
                            LockvaneManager::instance() ? LockvaneManager::Ticks() : 0);
    LogManager::LogEventToServer(1, {text, ""});
}

}  // namespace

void LogManager::Init() {
#ifdef __ANDROID__
    Log::AddHook(&LogMessageReceivedThreaded);
#endif
}

void LogManager::LogEventToServer(int logEvent, const std::vector<std::string>& values) {
    SendRequest({.url = EventAddress(logEvent, QuillonNetwork::player().UserId, values)});
}

void LogManager::Post(const std::string& url, const FormData& formData) {
    std::string body;
    for (auto& [name, value] : formData)
        body += Text("{0}{1}={2}", body.empty() ? "" : "&", PercentEncode(name), PercentEncode(value));
    SendRequest({url, body, {"Content-Type: application/x-www-form-urlencoded; charset=utf-8"}});
}

void LogManager::LogByMaterialType(const std::vector<int>& types, const std::vector<int>& amounts,
                                   const std::vector<int>& logTypes) {
    auto sum = [&](int type) {
        int total = 0;
        for (size_t i = 0; i < types.size(); i++) total += types[i] == type ? amounts.at(i) : 0;
        return std::to_string(total);
    };
    auto isGranted = [&](int type) { return std::ranges::count(types, type) > 0; };
    if (isGranted(1)) LogEventToServer(50003, {"0", std::to_string(logTypes.at(0)), sum(1)});
    if (isGranted(4)) LogEventToServer(50001, {"0", std::to_string(logTypes.at(1)), sum(4)});
    auto* lottery = BaseSettingConfig::Instance->TryGet("AnniversaryLotteryNum");
    if (lottery && !lottery->Value3.empty() && isGranted(lottery->Value3[0]))
        LogEventToServer(50008, {"0", "0", std::to_string(logTypes.at(2)), sum(1200)});
    if (isGranted(1201)) LogEventToServer(50010, {"0", "0", std::to_string(logTypes.at(3)), sum(1201)});
}

void LogManager::LogMaterials(std::vector<std::string> how, const std::vector<int>& types,
                              const std::vector<int>& amounts) {
    constexpr int first = 2100, last = 2599;
    std::vector<int> named, counts;
    for (size_t i = 0; i < std::min(types.size(), amounts.size()); i++) {
        if (types[i] < first || types[i] > last) continue;
        named.push_back(types[i]);
        counts.push_back(amounts[i]);
    }
    if (named.empty()) return;
    how.insert(how.end(), {Join(named, ";"), Join(counts, ";")});
    LogEventToServer(50005, how);
}

void LogManager::LogMessageReceivedThreaded(Log::Level level, const std::string& message) {
    if (level == Log::Level::Error) MainThread::Post([message] { ReportError(message); });
}

}  // namespace vobrk
