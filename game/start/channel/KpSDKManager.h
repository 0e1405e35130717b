#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/assets/Json.h"
#include "engine/base/Routine.h"
#include "engine/world/Component.h"
#include "game/account/connection/ISDK.h"
#include "game/start/channel/IChannelDevice.h"

namespace vobrk {

// The game's half of the channel: puts the game's requests into the device's words and follows the answers.
class KpSDKManager : public Component, public ISDK {
public:
    // From here on SDKController leads to it.
    static void InitSDK(std::unique_ptr<IChannelDevice> device);

    bool isInitSuccess() const override { return isAsked; }
    void Login() override;
    void OnLogout() override;
    void OnLoginResp(const std::string& token) override;
    void SetData(const SetDataParam& data) override { playerData = data; }
    void Blind(RoleEvent event) override;
    bool TakesMoney() const override { return device->TakesMoney(); }
    void StartPay() override;
    void LoadAD() override;
    void OpenMoment() override;

    // What the device says, to one of the callbacks below; anything else is ignored.
    void Receive(std::string_view callback, const std::string& message);

private:
    void InitCallBack(int code, const Json& answer);
    void LoginCallBack(int code, const Json& answer);
    void LogoutCallBack(int code, const Json& answer);
    void LoadADCallBack(int code, const Json& answer);
    void ShowADCallBack(int code, const Json& answer);
    void BuyCallBack(int code, const Json& answer);
    Routine TellLogin(int appid, int id);
    Routine OnWatchADSucces();
    Routine OnADClosed();

    std::unique_ptr<IChannelDevice> device;
    bool isAsked = false;
    bool isWatched = false;  // the advertisement that was shown last, to its end
    std::optional<SetDataParam> playerData;
    std::string appid_id;  // "app id|board id"
};

}  // namespace vobrk
