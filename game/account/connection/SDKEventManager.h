#pragma once
#include <map>
#include <string>

namespace vobrk {

// Reports to the channel what its players do.
class SDKEventManager {
public:
    // Sets what the channel said when it was ready. Earlier reports go without it.
    static void SetAppid(const std::string& appid, const std::string& id);

    static void SendSDKEvent4xx(int eventName, const std::string& result);
    // Reports what a new player does after the guide has led to the first draw of cards, each thing once.
    static void BeginAfterGuide();
    static void SendAfterGuide(int eventName);
    // Without `pairs` the event is sent with the pairs of the one before.
    static void InitSDKEventData(const std::string& event_num,
                                 const std::map<std::string, std::string>& pairs);
};

}  // namespace vobrk
