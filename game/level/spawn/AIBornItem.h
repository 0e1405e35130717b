#pragma once
#include "engine/base/OrderedMap.h"
#include "game/battle/objects/CloneData.h"
#include "game/level/spawn/BaseBornItem.h"

namespace vobrk {

struct AIBornConfigRow;

// One place where monsters appear, as its row of AIBornConfig says. They then walk to its child "MovePos".
class AIBornItem : public BaseBornItem {
public:
    void Destroy() override;
    void OnSyncedStart() override;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Start() override;
    void Born() override;

private:
    enum class Wave { Usual, Extra };  // the extra round comes once, when all monsters so far are dead
    void Born(int totalTime, Wave wave, LvVector2 bornPos);
    void SetUp(PropertyHolder& holder, bool isFirst, const LvVector2& target, const LvVector2& bornPos);
    void OnHolderDestroy(PropertyHolder& holder);
    void SetAddCardList(const std::vector<int>& playerNumList, const std::vector<std::string>& cards);

    // Set by the level.
    LvVector2 size{1, 1};  // distance between monsters that appear at once
    int customIndex = 0;   // of the first monster; 0: it gets the next free one
    std::vector<int> cardPlayerNumList;
    std::vector<std::string> cardList;

    const AIBornConfigRow* row = nullptr;
    LvFollowTransform2D* movePos = nullptr;
    uint32_t itemArea = 0;
    std::vector<std::string> addCardList;  // cards with which the monsters begin
    CheckNumLimitHelper numLimit;

    int moreRoundNum = 0;             // monsters in the extra round
    OrderedSet<int> createHolderSet;  // must die before that round; in the order of birth
    int born = 0;
    bool isMoreRound = false;
};

}  // namespace vobrk
