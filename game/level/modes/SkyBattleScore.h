#pragma once
#include "engine/base/FP.h"
#include "game/level/modes/ModeScore.h"

namespace vobrk {

// The sky battle: kills earn chests, one for each total that the mode's row lists. Counting ends with the
// last chest, or when the way out opens.
class SkyBattleScore : public ModeScore {
public:
    int mobseScore = 0, eliteScore = 0;  // how many were killed
    int totalScore = 0;                  // what all of them were worth
    int curBoxIndex = 0;                 // chests earned

    enum Index { Mobs, Elites, Score, Boxes };
    using Scores = std::array<int, 4>;
    static Scores GetScore();  // zeros in other modes
    int NextBoxScore() const;  // the total for the next chest, or for the last one if there is no next

    int Total() const override { return totalScore; }
    CustomSerializeName customSerializeName() const override { return CustomSerializeName::UIGameSkyBattle; }
    std::vector<uint8_t> Serialize() override;
    void OnSyncedStart() override;
    void OnSyncedUpdate() override;

protected:
    void Awake() override;
    void DeSerialize(StreamBuffer& saved) override;
    void Killed(PropertyHolder& monster) override;

private:
    void StopAt(FP time) { stopTime = time; }
    void StopAfter(FP delay);
    void StopAtSeconds(float time);  // allowed: the level's own time, as all clients have it
    void EarnBoxes();

    bool IsAdd = true;  // kills are counted
    FP stopTime;        // when counting ends; 0: not known yet
};

}  // namespace vobrk
