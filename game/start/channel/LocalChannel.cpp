#include "game/start/channel/LocalChannel.h"

#include "engine/base/MainThread.h"
#include "engine/base/Text.h"
#include "engine/platform/SettingsStore.h"
#include "game/core/BuildSetting.h"
#include "game/start/DeviceInfo.h"
#include "service/Ticket.h"

namespace vobrk {

namespace {

// By this the servers recognise this device's account. It is stored apart from the other data about accounts,
// since it is needed when those are lost.
std::string Proof() {
    constexpr const char* key = "Proof";
    SettingsStore store("channel.data", BuildSetting::Get("SaveFilePassword"));
    if (!store.Contains(key)) store.Set(key, NewTicket());
    return store.Get<std::string>(key, "");
}

}  // namespace

void LocalChannel::Call(std::string_view method, const std::vector<std::string>&) {
    auto say = [this](const char* callback, const std::string& message) {
        MainThread::Post([answer = answer, callback, message] { answer(callback, message); });
    };
    if (method == "init") say("InitCallBack", R"({"code":0})");
    if (method == "login") {
        say("LoginCallBack",
            Text(R"({{"code":0,"authCode":"{0}","openId":"{1}"}})", Proof(), DeviceInfo::GetDeviceID()));
    }
    if (method == "logout") say("LogoutCallBack", R"({"code":0})");
    if (method == "loadRewardVideoAd") say("LoadADCallBack", R"({"code":0})");
    if (method == "showRewardVideoAd") say("ShowADCallBack", R"({"code":204})");
    if (method == "buy") say("BuyCallBack", R"({"code":102})");
}

}  // namespace vobrk
