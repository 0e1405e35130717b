#pragma once

namespace vobrk {

// A part that looks different by day and by night.
class IDayNight {
public:
    virtual ~IDayNight() = default;
    virtual void OnDay() = 0;
    virtual void OnNight() = 0;
};

// Tells all such parts of the scene, even on objects that are switched off. Objects made later look as in
// their template.
class DayNightManager {
public:
    static void SetDayNight() { ForceSetNight(); }  // it's always night
    static void ForceSetNight();
    static void ForceSetDay();
};

}  // namespace vobrk
