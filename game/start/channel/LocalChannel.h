#pragma once
#include "game/start/channel/IChannelDevice.h"

namespace vobrk {

// Takes the place of a channel where there is none: it knows one account, this device's, shows no
// advertisement but gives its reward at once, and sells nothing.
class LocalChannel : public IChannelDevice {
public:
    void Call(std::string_view method, const std::vector<std::string>& arguments) override;
    bool TakesMoney() const override { return false; }
};

}  // namespace vobrk
