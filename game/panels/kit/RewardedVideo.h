#pragma once
#include <functional>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Delegate.h"

namespace vobrk {

// A video advertisement of the channel. A player who watches it to the end gets something. Only a video that
// was started here counts, even if the panel is hidden or shown again meanwhile.
//     OnShow: video.Load();                            // so that it is there at once
//     video.Show([this] { claim.Ask<…>(…); });
class RewardedVideo {
public:
    RewardedVideo() = default;
    RewardedVideo(const RewardedVideo&) = delete;
    ~RewardedVideo() { End(); }

    void Load();
    void Show(std::function<void()> onWatched);

private:
    void End();  // stops listening, and turns the music on again
    void LoadNext();
    void Hear(std::string_view event, std::function<void()> call);

    std::vector<std::pair<std::string_view, Delegate>> heard;
    int loads = 0;
    bool isShown = false;
};

}  // namespace vobrk
