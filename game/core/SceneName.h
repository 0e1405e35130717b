#pragma once
#include <string>
#include <string_view>

#include "engine/base/Kept.h"

namespace vobrk {

// The names of the scenes, and which kind of scene is current.
class SceneName {
public:
    static constexpr std::string_view Scene_Driver = "Driver";
    static constexpr std::string_view Scene_Login = "Login";
    static constexpr std::string_view Scene_Main = "Main";
    static constexpr std::string_view Scene_Lobby = "Lobby";
    static constexpr std::string_view Scene_Room = "Room";
    static constexpr std::string_view Scene_RoomFactor = "RoomFactor";
    static constexpr std::string_view Scene_Prologue = "prologueMap_";
    static constexpr std::string_view Scene_BeginnerGuide1 = "BeginnerGuideStage1";
    static constexpr std::string_view Scene_BeginnerGuide2 = "BeginnerGuideStage2";
    static constexpr std::string_view Scene_BigMap = "BigMap";
    static constexpr std::string_view Scene_SkyBottle = "SkyBattle";
    static constexpr std::string_view Scene_DreamDramaMap = "DreamDramaMap";
    static constexpr std::string_view Scene_DreamDramaMap_New = "DreamDramaMap_new";
    static constexpr std::string_view Scene_DeepDark = "DeepDark_";
    static constexpr std::string_view Scene_DeepDarkTown = "DeepDark_Town";
    static constexpr std::string_view Scene_TrainingRoom1 = "TrainingRoom1";
    static constexpr std::string_view Scene_ActivitySpecial = "ActivitySpecial";
    static constexpr std::string_view Scene_Boss = "Boss";
    static constexpr std::string_view Scene_Tower = "Tower";
    static constexpr std::string_view Scene_NewTw = "NewTW";
    static constexpr std::string_view Scene_IDB = "IDB_ImmortalDemonBattle";
    static constexpr std::string_view Scene_EchoDream = "EchoDream";
    static constexpr std::string_view Scene_SZBattle = "SZBattle";
    static constexpr std::string_view Scene_Season = "Season";

    static const std::string& last() { return state->last; }
    static const std::string& current() { return state->current; }

    // Told by the scene loader when the old scene is gone.
    static void AfterSceneUnloaded(std::string_view newSceneName);

    static bool IsDriver() { return current() == Scene_Driver; }
    static bool IsLogin() { return current() == Scene_Login; }
    static bool IsMain() { return current() == Scene_Main; }
    static bool IsLobby() { return current() == Scene_Lobby; }
    static bool IsRoom() { return current() == Scene_Room; }
    static bool IsRoomFactor() { return current() == Scene_RoomFactor; }
    static bool IsRoomScene() { return IsRoomScene(current()); }
    static bool IsRoomScene(std::string_view name) { return name.starts_with(Scene_Room); }
    static bool IsPrologue() { return Contains(Scene_Prologue); }
    static bool IsBeginnerGuide1() { return current() == Scene_BeginnerGuide1; }
    static bool IsBeginnerGuide2() { return current() == Scene_BeginnerGuide2; }
    static bool IsPrologueOrBeginnerGuide() { return IsPrologue() || IsBeginnerGuide1(); }
    static bool IsBigMap() { return Contains(Scene_BigMap); }
    static bool IsSkyBottle() { return Contains(Scene_SkyBottle); }
    static bool IsDreamDramaMap() { return current() == Scene_DreamDramaMap; }
    static bool IsDeepDark() { return Contains(Scene_DeepDark); }
    static bool IsDeepDarkTown() { return Contains(Scene_DeepDarkTown); }
    static bool IsBoss();  // by its name, or because it says so
    static bool IsTower() { return Contains(Scene_Tower); }
    static bool IsNewTw() { return Contains(Scene_NewTw); }
    static bool IsIDB() { return Contains(Scene_IDB); }
    static bool IsDreamDramaMapOrIDB() { return IsDreamDramaMap() || IsIDB(); }
    static bool IsTrainingRoom() { return current() == Scene_TrainingRoom1; }
    static bool IsActivitySpecial() { return Contains(Scene_ActivitySpecial); }
    static bool IsEchoDream() { return Contains(Scene_EchoDream); }
    static bool IsSZBattle() { return current().starts_with(Scene_SZBattle); }
    static bool IsSeason() { return current().starts_with(Scene_Season); }

    // The game type's and the difficulty's number for a scene; for the current one when the name is empty.
    static int ToGameType(std::string_view name);
    static int ToDifficulty(std::string_view name);
    static std::string BigMapSceneToBaseBigMap(std::string_view name);  // the same map for all difficulties

private:
    struct State {
        std::string last{Scene_Driver};
        std::string current{Scene_Driver};
    };
    static bool Contains(std::string_view part) { return current().find(part) != std::string::npos; }
    static inline Kept<State> state{Lifetime::Process};
};

}  // namespace vobrk
