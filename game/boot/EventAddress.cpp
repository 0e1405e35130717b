#include "game/boot/EventAddress.h"

#include "engine/base/PercentCode.h"
#include "engine/base/Text.h"
#include "game/core/BuildSetting.h"

namespace vobrk {

std::string EventAddress(int event, const std::string& uid, const std::vector<std::string>& values) {
    // The server's own rule: no "&" before "event".
    std::string address =
        Text("{0}/_eventclick.gif?channelId={1}event={2}&uid={3}", BuildSetting::Get("LogServerUrl"),
             PercentEncode(BuildSetting::Get("ChannelId")), event, PercentEncode(uid));
    for (int i = 1; auto& value : values) address += Text("&value{0}={1}", i++, PercentEncode(value));
    return address;
}

}  // namespace vobrk
