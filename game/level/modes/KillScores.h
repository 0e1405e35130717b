#pragma once
#include <array>

#include "game/level/modes/ModeScore.h"

namespace vobrk {

// The battle between immortals and demons: the total score, then the kills of five kinds on each side.
class IDBScore : public ModeScore {
public:
    using Scores = std::array<int, 11>;
    Scores scoreArray{};
    static Scores GetIDBScore();  // zeros in other modes

    int Total() const override { return scoreArray[0]; }
    CustomSerializeName customSerializeName() const override { return CustomSerializeName::UIGameIDB; }
    std::vector<uint8_t> Serialize() override;

protected:
    void DeSerialize(StreamBuffer& saved) override;
    void Killed(PropertyHolder& monster) override;
    int BossPoints(int maxHP, int curHP) const override { return (maxHP - curHP) / 2000; }
    void AddPoints(int points) override { scoreArray[0] += points; }
};

// The battle of the camps.
class SZScore : public ModeScore {
public:
    int totalScore = 0;

    int Total() const override { return totalScore; }
    CustomSerializeName customSerializeName() const override { return CustomSerializeName::UIGameSZBattle; }
    std::vector<uint8_t> Serialize() override;

protected:
    void DeSerialize(StreamBuffer& saved) override;
    void Killed(PropertyHolder& monster) override;
    int BossPoints(int maxHP, int curHP) const override { return (maxHP - curHP) / 2000; }
    void AddPoints(int points) override { totalScore += points; }
};

// A season's maps. A player who dies there drops all trophies except for those in the safe pack.
class SeasonScore : public ModeScore {
public:
    enum Index { Monsters, SmallElites, BigElites, Score };
    using Scores = std::array<int, 4>;
    static constexpr int monster3MinScore = 200;  // an elite that is worth this much counts as a big one
    static constexpr int bossPerSocreHP = 100000;

    Scores scoreArray{};
    static Scores GetSeasonScore();  // zeros in other modes

    int Total() const override { return scoreArray[Score]; }
    CustomSerializeName customSerializeName() const override { return CustomSerializeName::UIGameSeason; }
    std::vector<uint8_t> Serialize() override;

protected:
    void Awake() override;
    void DeSerialize(StreamBuffer& saved) override;
    void Killed(PropertyHolder& monster) override;
    bool IsCounting() const override;
    int BossPoints(int maxHP, int curHP) const override { return (maxHP - curHP) / bossPerSocreHP; }
    void AddPoints(int points) override { scoreArray[Score] += points; }

private:
    void OnPlayerCharacterDead(PropertyHolder* holder);
};

}  // namespace vobrk
