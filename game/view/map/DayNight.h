#pragma once

namespace vobrk {

// A part that looks different by day and by night.
class IDayNight {
public:
    virtual ~IDayNight() = default;
    virtual void OnDay() = 0;
    virtual void OnNight() = 0;
};

// Tells all such parts of the scene, also of what is switched off. What is made later keeps its template's
// look.
class DayNightManager {
public:
    static void SetDayNight() { ForceSetNight(); }  // it's always night
    static void ForceSetNight();
    static void ForceSetDay();
};

}  // namespace vobrk
