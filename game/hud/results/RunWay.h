#pragma once
#include <string>
#include <vector>

namespace vobrk {

// The way of a run, and how far the run came.
struct RunWay {
    struct Mark {
        int at;  // in levels
        std::string text;
        std::string icon{};  // who was beaten there
    };
    std::vector<Mark> marks;  // the last one is the end. None: the mode has no way
    int curLevel = 0;
    int passedFloors = 0;  // of a tower

    int End() const { return marks.empty() ? 0 : marks.back().at; }
    std::string LevelText(int level) const;

    static RunWay OfRun(int passed);  // levels

private:
    struct Stages {
        int length = 0;                  // in levels; 0: there are none
        std::vector<std::string> names;  // of those that were played
    } stages;

    static RunWay OfLevels(int passed, int count, int step);
    static RunWay OfFloors(int passed, int count, int step);
    static RunWay OfLongMap(int passed);
};

}  // namespace vobrk
