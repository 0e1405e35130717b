#pragma once
#include <map>

#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class PropertyHolder;
class UIFollowObj;

// Gives every entity what hangs over it, and keeps it there.
class UIFollowObjManager : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override;
    void LateUpdate() override;
    int UpdateOrder() const override { return 1100; }  // when the camera has moved

private:
    void OnCharacterCreate(PropertyHolder* holder);
    void OnCharacterDestroy(int holderIndex);

    std::map<int, Ref<UIFollowObj>> followObjDic;  // by the entity's index
};

}  // namespace vobrk
