#pragma once
#include <string>
#include <vector>

namespace vobrk {

class SceneObject;
struct EchoDreamLevelConfigRow;

// Makes a level harder and richer by how far the run is, its mode, difficulty, players and factors.
class LevelManager {
public:
    static void Init();  // when the game of a scene starts

    // Scenes that should stay as they are set this to false before Init.
    static void SetIsNeedCalculate(bool isNeedCalculate);
    static bool IsNeedCalculate();
    static const EchoDreamLevelConfigRow* GetEchoDreamLevel();  // of the layer being played; may be null
    static int darkFactorNum();                                 // how much harder the players made the run

    // Whether this entity gets harder. Its template can say that it doesn't.
    static bool IsUseLevelManager(bool isDontUseLevelManager, const SceneObject* obj);

    static int CalculateBlood(int rowBlood);
    static int CalculateShopGold(int goldNum);
    static int CalculateFallGoldNum(int goldNum);

    // How many more monsters a spawner makes, this time and in its next round.
    static int CalculateAIBornAddNum();
    static int CalculateAIBornNextRoundNum();

    // Cards that every monster gets, and the players in modes with floors.
    static std::vector<std::string> GetAddBaseCard();
    static std::vector<std::string> GetAddBaseCardTowerPlayer();

    // Call this after each round of waves, with the number of rounds so far. Don't use it where the level
    // gets harder with time, as in the dream drama: each would undo the other.
    static void DreamCalculateLevel(int curGroupRounds);
    static std::string GetCurrentID();  // for developers
};

}  // namespace vobrk
