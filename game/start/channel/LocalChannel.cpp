#include "game/start/channel/LocalChannel.h"

#include "engine/base/MainThread.h"
#include "engine/base/Text.h"
#include "game/start/DeviceInfo.h"

namespace vobrk {

void LocalChannel::Call(std::string_view method, const std::vector<std::string>&) {
    auto say = [this](const char* callback, const std::string& message) {
        MainThread::Post([answer = answer, callback, message] { answer(callback, message); });
    };
    if (method == "init") say("InitCallBack", R"({"code":0})");
    if (method == "login") {
        say("LoginCallBack",
            Text(R"({{"code":0,"authCode":"local","openId":"{0}"}})", DeviceInfo::GetDeviceID()));
    }
    if (method == "logout") say("LogoutCallBack", R"({"code":0})");
    if (method == "loadRewardVideoAd") say("LoadADCallBack", R"({"code":0})");
    if (method == "showRewardVideoAd") say("ShowADCallBack", R"({"code":204})");
    if (method == "buy") say("BuyCallBack", R"({"code":102})");
}

}  // namespace vobrk
