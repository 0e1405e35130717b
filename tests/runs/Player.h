#pragma once
#include <functional>
#include <random>
#include <string>
#include <vector>

#include "game/battle/control/IInput.h"
#include "tests/runs/Eyes.h"

namespace vobrk {

class BaseTrigger;
class SkillContainer;

// A player at the controls, who knows only what can be seen. Rewards are picked at random.
class Player : public IInput {
public:
    // Careless ones walk towards foes, circling ones backwards around the middle of the room, and both shoot.
    enum class Manner { Careful, Careless, Circling };
    static inline const std::vector<std::string> manners = {"careful", "careless", "circling"};

    Player(Manner manner, unsigned seed) : manner(manner), chance(seed) {}

    void Act(const PropertyHolder* hero);  // once a tick, before its input is taken; none: there is none yet
    LvVector2 Direction1(const LvTransform2D&) const override;

    const std::vector<PropertyHolder*>& Foes() const { return eyes.foes; }
    int Draw(int count) { return static_cast<int>(chance() % static_cast<unsigned>(count)); }
    std::function<void(const std::vector<std::string>& offered, const std::string& taken)> onPick;
    std::function<void(const std::string& ware, int price)> onBuy;
    bool keepsWeapon = false, keepsGold = false;  // takes no other one, buys nothing

private:
    void Release();
    void Choose(const PropertyHolder& hero);
    void WakeCard(const PropertyHolder& hero);
    void VisitStore(const PropertyHolder& hero);
    void Fight(const PropertyHolder& hero);
    void Shoot(const SkillContainer& attack, bool canHit);
    void Circle(Vector2 place);
    float Reach(const SkillContainer& attack);
    Vector2 Dodge(const PropertyHolder& hero, Vector2 wish);
    void Tidy(const PropertyHolder& hero);
    bool Help(const PropertyHolder& hero);  // a fallen friend
    bool VisitAltar(const PropertyHolder& hero);
    void RefuseOffers(const PropertyHolder& hero);
    void Use(const PropertyHolder& hero, const BaseTrigger& thing);
    bool TakeBetterWeapon(const PropertyHolder& hero);
    void LeaveAlone(const BaseTrigger& thing);
    void LeaveCorners(Vector2 place);
    void Walk(Vector2 way);
    void Hold(ButtonName button, bool isHeld) { isButton[static_cast<int>(button)] = isHeld; }

    Manner manner;
    std::mt19937 chance;
    Eyes eyes;
    Vector2 aim{1, 0}, lastWay;
    float aimError = 0;  // sideways
    int readTicks = 0;   // since there is something to choose from
    int heldTicks = 0;   // the attack button
    int lapseAt = 0;
    int triedTicks = 0;  // to use something
    int stepOffTicks = 0;
    int helpTicks = 0;  // others, in this room
    int tidyTicks = 0;  // in a clean room
    int altarTicks = 0, altarAnswer = 0, purse = 0;
    Vector2 lastPlace, detour;
    int heldUpTicks = 0, detourTicks = 0;  // at a corner, and away from it
    int money = 0;
    std::string ware;  // in front of which the hero stands
    int wareIndex = 0;
    std::vector<int> given;  // things that can't be had, or no more, by index
    std::string room;
};

}  // namespace vobrk
