#pragma once
#include <map>
#include <string>

namespace vobrk {

// Reports to the channel what its players do.
class SDKEventManager {
public:
    // As the channel said when it was ready; reports before that go without.
    static void SetAppid(const std::string& appid, const std::string& id);

    static void SendSDKEvent4xx(int eventName, const std::string& result);
    // What a new player does once the guide has led to the first draw of cards: each is told once.
    static void BeginAfterGuide();
    static void SendAfterGuide(int eventName);
    // Without pairs the event goes with those of the one before.
    static void InitSDKEventData(const std::string& event_num,
                                 const std::map<std::string, std::string>& pairs);
};

}  // namespace vobrk
