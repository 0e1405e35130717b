#pragma once
#include <cstdint>
#include <string>

namespace vobrk {

// Watches the recorded runs for trouble, and sends the records of those that had some to the operator. Others
// are deleted as soon as nobody can come back to them. Main thread only.
class UploadRecordManager {
public:
    // Why a record is wanted. A game type that always is has its own number.
    enum class SuffixType : int32_t {
        NOK,  // the clients' worlds differed
        Tower,
        LongMap,
        DreamDrama = 4,
        DeepDark,
        ActivitySpecial,
        SZBattle,
        SeasonAdventure,
        IDB = 12,
        Bug = 99,
        ManyError = 999,
        ForceUpload = 1000
    };
    enum class UploadState : int32_t { Open, Settled, Due };

    static void Init();  // once, when the game starts

    static void AddRoomName(const std::string& roomName, const std::string& playerUid);
    static void SetRoomNameSuffix(const std::string& roomName, SuffixType suffix);
    // An error of the run, with what is known of it.
    static void SetRoomNameBugSuffix(const std::string& roomName, const std::string& message,
                                     const std::string& stackTrace);
    static void WriteErrorMessage(const std::string& roomName);  // what was told so far goes to the record
    static void UploadImmediately(const std::string& roomName, const std::string& message);
    static void SetMasterClient(const std::string& roomName, UploadState state);  // the run is over

    // Sends what is due and deletes what nobody wants any more.
    static void CheckUpload();
};

}  // namespace vobrk
