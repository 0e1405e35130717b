#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vector2.h"
#include "game/battle/Looks.h"

namespace vobrk {

class BaseBullet;
class MoveTrap1;
class PropertyHolder;

// What a player can see of a battle, and nothing else: marked ground, shots, walls and ways.
class Eyes {
public:
    // Ground that a marker covers.
    class Mark : public IMarker {
    public:
        explicit Mark(Shape shape) : shape(shape) {}
        ~Mark() override { Show(false); }
        void SetRect(const LvVector2& size, const LvVector2& center, FP rotation) override;
        void SetCircle(FP diameter, const LvVector2& center) override;
        void SetLine(FP length, const LvVector2& center, FP rotation) override;
        void SetSector(FP radius, const LvVector2& center, int attackAngle) override;
        void SetParent(const SceneObject* parent) override;
        void Show(bool isShow) override;

        bool Covers(Vector2 place, float margin) const;

    private:
        const Shape shape;
        Vector2 middle, half;
        float rotation = 0, radius = 0, halfAngle = 0;  // radians
        Ref<const SceneObject> parent;
        int since = 0;
        friend class Eyes;
    };
    struct Shot {
        Vector2 place, speed;
        float radius;
    };

    Eyes();
    void Look(const PropertyHolder& hero);  // once a tick

    // The nearest ones that there was time to notice: nobody pays attention to more at once.
    std::vector<const Mark*> marks;
    std::vector<Shot> shots;
    std::vector<PropertyHolder*> foes;
    std::map<std::string, float> reach;  // of the hero's shots, by the skill that shot them

    bool CanWalk(Vector2 place) const;
    bool IsSpiked(Vector2 place) const;             // or another trap lies there
    bool CanShoot(Vector2 from, Vector2 to) const;  // no wall is between
    Vector2 WayTo(Vector2 from, Vector2 to);        // the next step of it; where there is none, straight on

private:
    void LookAtRoom();
    void LookForShots(const PropertyHolder& hero);
    void LookForSaws();
    const std::vector<float>& DistancesTo(int cell);

    struct Box {
        Vector2 middle, half;
    };
    std::vector<Box> walls;
    struct Sight {
        int first = 0, last = 0;  // ticks
    };
    std::map<const BaseBullet*, Sight> known;
    struct Way {
        Vector2 last;   // where it was a tick ago
        int since = 0;  // when it last moved
    };
    std::map<const MoveTrap1*, Way> saws;
    std::string room;
    std::set<int> spikes;  // cells
    int goal = -1;
    std::vector<float> distances;
};

// A name that is different for each scene, in a run or outside.
std::string RoomSeen();

inline Vector2 Seen(const LvVector2& place) { return {place.x.AsFloat(), place.y.AsFloat()}; }
float Length(Vector2 way);
Vector2 Towards(Vector2 way);  // as long as one

}  // namespace vobrk
