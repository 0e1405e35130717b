#pragma once
#include <functional>

#include "engine/base/FP.h"
#include "engine/base/Kept.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// What the level asks for, and how far it has got.
class MissionTracker : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    // Reports to the channel how far the first levels are played.
    static inline Kept<std::function<void(int event)>> tellChannel{Lifetime::Process};

protected:
    void Awake() override;
    void Start() override;

private:
    EL(Box, missionObj);
    EL(Image, missionImage);
    EL(Label, missionText);
    EL(Label, missionNumText);
    EL(Label, upBannerText);
    struct FoeMood : Elements {
        EL(Image, signImage);
    };
    Rows<FoeMood> foeMood{*this, "foeMood"};

    using Number = std::function<std::string()>;  // none: there is nothing to count
    void Track(const std::string& icon, const std::string& title, Number number, Color color = {});
    void Update() override;
    void CountDownToGate(const std::string& title, FP end);
    static Number Until(FP end);

    void OnMissionInit();
    void TrackScene();  // as its data say
    void TrackPuzzle();
    void OnUpdateMission();
    void OnSurviveCount(int waves);
    void ShowOpenGate();
    static void ReportAreas(int cleared);
    std::string DeepDarkTime();

    Number number;
    bool isProgress = false;  // each step draws the eye to it
    FP gateOpens;             // 0: not at a time that is known
    bool isPuzzle = false, isBoss = false;
    int areaCount = 0;             // 0: it isn't about areas
    bool isDeepDarkSaved = false;  // where it has come to
};

}  // namespace vobrk
