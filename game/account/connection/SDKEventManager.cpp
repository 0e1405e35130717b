#include "game/account/connection/SDKEventManager.h"

#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/Clock.h"
#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/core/BuildSetting.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

struct SdkState {
    std::string appid, id;
    std::string extend;  // the last pairs
    bool hasGuideDrawn = false;
    std::set<int> toldAfterGuide;
};
Kept<SdkState> sdkState{Lifetime::Process};

}  // namespace

void SDKEventManager::SetAppid(const std::string& appid, const std::string& id) {
    sdkState->appid = appid;
    sdkState->id = id;
}

void SDKEventManager::SendSDKEvent4xx(int eventName, const std::string& result) {
    InitSDKEventData(std::to_string(eventName), {{"result", result}});
}

void SDKEventManager::BeginAfterGuide() { sdkState->hasGuideDrawn = true; }

void SDKEventManager::SendAfterGuide(int eventName) {
    if (sdkState->hasGuideDrawn && sdkState->toldAfterGuide.insert(eventName).second)
        SendSDKEvent4xx(eventName, "1");
}

void SDKEventManager::InitSDKEventData(const std::string& event_num,
                                       const std::map<std::string, std::string>& pairs) {
    if (!pairs.empty()) sdkState->extend = nlohmann::json(pairs).dump();
    std::string name = QuillonNetwork::playerName();
    if (name.empty()) name = UserDataManager::Instance()->Nickname;
    if (name.empty()) Log::Error("nickNameEmpty!");
    LogManager::Post(BuildSetting::Get("ChannelLogUrl") + "/v1.1/log/vobrkAkEvent",
                     {{"app_id", sdkState->appid},
                      {"event_num", event_num},
                      {"t_time", std::to_string(Clock::UnixMilliseconds() / 1000)},
                      {"role_id", QuillonNetwork::player().UserId},
                      {"extend", sdkState->extend},
                      {"role_name", name},
                      {"ld", sdkState->id}});
}

}  // namespace vobrk
