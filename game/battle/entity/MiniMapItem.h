#pragma once
#include <string>

#include "engine/base/Vector2.h"

namespace vobrk {

enum class MiniMapShowType { AlwaysShow, MiniMapRangeShow, Hide };

class IMiniMapItem {
public:
    virtual ~IMiniMapItem() = default;
    virtual Vector2 GetWorldPos() const = 0;
    virtual std::string GetMiniMapSprite() const = 0;  // empty: not on the map
    MiniMapShowType miniMapShowType = MiniMapShowType::AlwaysShow;
};

}  // namespace vobrk
