#pragma once
#include <functional>

#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"
#include "game/hud/follow/EmojiBubble.h"
#include "game/run/RunMap.h"

namespace vobrk {

// The big map as a drawing: the places, the ways between them, and where the players stand.
class RunMapSheet : public Elements {
public:
    std::function<void(const RunMap::Node&)> onClick;

    // `looks`: a place's sprite, and that of the land around. Places to go to flash while there is a choice.
    void Show(const RunMap& map, const std::vector<std::string>& looks, bool isChoice);
    void Point(const RunMap::Node& node);
    void ShowEmoji(int playerId, const std::string& emoji);

private:
    struct Head : Elements {
        EL(Image, headImg);
        Group<EmojiBubble> emoji{*this, "emoji"};
        int playerId = 0;
    };
    struct BtnLevel : Elements {
        EL(Image, farme);
        EL(Image, BtnBg);
        EL(Image, Icon);
        EL(Image, Sign);  // has the reward on it
        EL(Image, Reward);
        EL(Label, Name);
        EL(Label, Content);
        EL(Image, Arow);
        EL(Box, HeadArray);
        Rows<Head> head{*this, "head"};

        void Show(const RunMap::Node& node);
        void ShowHeads();
        void Flash();
        void StandStill(bool isPicked);

    private:
        TweenPtr tween;
    };
    struct Footprint : Elements {};

    Numbered<Image> curtain{*this, "curtain", 8};
    Rows<Footprint> footprint{*this, "footprint"};
    Rows<BtnLevel> ToolBtn{*this, "ToolBtn"};

    std::vector<const RunMap::Node*> nodes;  // as the places are
    BtnLevel* here = nullptr;
};

}  // namespace vobrk
