#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

// The channel's own software on the device. It is asked by the name of a method with texts, and
// answers later, on the main thread, by the name of one of KpSDKManager's callbacks.
class IChannelDevice {
public:
    virtual ~IChannelDevice() = default;
    virtual void Call(std::string_view method, const std::vector<std::string>& arguments) = 0;
    virtual bool TakesMoney() const { return true; }

    std::function<void(std::string_view callback, const std::string& message)> answer;
};

}  // namespace vobrk
