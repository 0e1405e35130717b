#pragma once
#include "engine/base/FP.h"
#include "game/level/modes/ModeScore.h"

namespace vobrk {

struct BigAIBornConfigRow;
struct DamageParam;

// The players defend a home, and the run is lost if it is destroyed. Players who die come back after a while.
class HomeScore : public ModeScore {
public:
    static constexpr const char* Home = "SpecialDefender_Important_DreamDramaHome";

    int totalScore = 0;
    int totalKill = 0;  // in this scene
    int wave = 0;       // the last wave that has come

    static int WaveOf(const std::string& row);  // from an id of BigAIBornConfig, "…_ware3"; 0: it has none

    int Total() const override { return totalScore; }
    CustomSerializeName customSerializeName() const override { return CustomSerializeName::UIGamePT; }
    std::vector<uint8_t> Serialize() override;

protected:
    void Awake() override;
    void DeSerialize(StreamBuffer& saved) override;

private:
    void OnWave(const BigAIBornConfigRow* row, FP time);
    void OnKillEnemy(PropertyHolder* killer, PropertyHolder* killed, const DamageParam* damage);
    void OnPlayerCharacterDead(PropertyHolder* holder);
    void OnHomeDead(PropertyHolder* holder);
};

}  // namespace vobrk
