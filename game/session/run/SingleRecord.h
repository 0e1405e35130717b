#pragma once
#include <string>

namespace vobrk {

struct C2S_Count;

// The run that is played alone, saved as it goes on: the run's state at the start of its scene, and what the
// player did in each tick since. Killed at any moment, the game leads back to where it was.
class SingleRecord {
public:
    static bool HaveRecord();
    static void DeleteRecord();

    // Takes the saved run's state over; its scene, once loaded, goes on where the run was. False when it
    // can't be read, which the player is told. After an update it goes on from the start of its scene: what
    // was done there since would lead somewhere else.
    static bool LoadRoomDataAndSet();
    static void RememberContent(const std::string& roomData);  // with which what is saved there is played

    // The same of a deep-dark run, which goes on from the start of its level.
    static bool HaveSpecialRecord();
    static void DeleteSpecialRecord();
    static bool LoadSpecialRoomDataAndSet();
    static void ForgetDeepDarkRun();  // and how far it had come
    // Leads back into it. False: it can't be read, or is of an older period, and then settled.
    static bool GoOnInDeepDark();

    // What it has come to so far lies beside it and counts if it never goes on: it is given up, its period
    // ends, or an update has changed it.
    static void KeepDeepDarkResult(const C2S_Count& result);
    static void SettleDeepDarkRun();
    static void SettleExpiredDeepDarkRun();

    // Out of the run for good: home, or to this scene. While its result is only in memory, the saved run
    // stays: a new start plays it to its end again.
    static void EndGame(const std::string& sceneName = {}, bool useQuillon = false);

    // Where it lies, for this account.
    struct Files {
        std::string roomData, syncedData, result = {};
    };
    static Files Names();
    static Files NewSpecialNames();  // of the run's deep-dark period; remembered
};

}  // namespace vobrk
