#pragma once
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>

#include "engine/view/DrawCosts.h"
#include "engine/view/Screen.h"
#include "engine/view/parts/Stage.h"

namespace vobrk {

// The processor time of this thread, in milliseconds. Other programs and the music don't count.
inline double ProcessorTime(clockid_t whose = CLOCK_THREAD_CPUTIME_ID) {
    timespec time{};
    clock_gettime(whose, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

inline void Print(const char* what, double value, const char* unit, const char* limit = "") {
    std::printf("%-34s %8.3f %s%s\n", what, value, unit, limit);
}

// Measures what frames cost while this object lives: the game's own work and memory, and what the graphics
// chip has to do.
class ScreenCosts {
public:
    ScreenCosts() { DrawCosts::counted = &drawn; }
    ~ScreenCosts() { DrawCosts::counted = nullptr; }

    template <class Work>
    void Frame(Work work) {
        const double before = ProcessorTime();
        work();
        milliseconds += ProcessorTime() - before;
        frames++;
    }
    void Print() const {
        const Vector2 size = Stage::TheScreen().Size();
        double textures = 0;
        for (auto& [texture, bytes] : drawn.textures) textures += static_cast<double>(bytes) / 1e6;
        vobrk::Print("our own work in a frame", milliseconds / frames, "ms", "  (0.6)");
        vobrk::Print("frames painted of 60", 60.0 * drawn.frames / frames, "",
                     "  (10 while nothing changes)");
        vobrk::Print("draw calls", 1.0 * drawn.calls / drawn.frames, "", "  (40 with 60 foes, else 20)");
        vobrk::Print("pixels drawn for each seen", drawn.pixels / drawn.frames / (size.x * size.y), "",
                     "  (3)");
        vobrk::Print("quads", 1.0 * drawn.quads / drawn.frames, "");
        vobrk::Print("  beside the screen", 1.0 * drawn.unseenQuads / drawn.frames, "");
        vobrk::Print("textures drawn", textures, "MB", "  (64)");
        vobrk::Print("memory as a whole", Memory(), "MB", "  (300, in the town 200)");
    }

private:
    static double Memory() {
        double pages = 0;
        std::ifstream("/proc/self/statm") >> pages >> pages;
        return pages * 4096 / 1e6;
    }

    DrawCosts drawn;
    double milliseconds = 0;
    int frames = 0;
};

}  // namespace vobrk
