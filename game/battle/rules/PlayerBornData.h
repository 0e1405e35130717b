#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "engine/world/Component.h"

namespace vobrk {

class LvFollowTransform2D;

// Where players appear: at the children of its object, or at the children of one of them, which is drawn when
// the game starts.
class PlayerBornData : public Component {
public:
    static PlayerBornData* Instance() { return instance.Get(); }

    std::vector<LvFollowTransform2D*> posDataArray;  // a point for each player
    LvFollowTransform2D* RandomRebornPoint() const;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override { instance = this; }
    void Start() override;

private:
    void OnGameStarted();

    std::vector<int> probabilityList;          // of each child; empty: the children themselves are the points
    std::vector<int> probabilityListPerPoint;  // for revivals; empty: always at the first one
    static inline Ref<PlayerBornData> instance;
};

}  // namespace vobrk
