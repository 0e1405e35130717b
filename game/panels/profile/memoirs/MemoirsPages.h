#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Slider.h"
#include "game/protocol/messages/AnniversaryMessages.h"

namespace vobrk {

// A page of the memoirs: a picture and its story. The code is in MemoirsStory.cpp.
struct MemoirsStory : Elements {
    EL(Image, normalHeadImg);
    EL(Image, norFrameImg);
    EL(Label, playerNameTxt);
    EL(Label, contentTxt1);  // the first page's text, beside the player's head
    EL(Label, contentTxt2);
    EL(Label, pageNumTxt);

    void ShowPage(int page, const S2C_MemoirsInfoData& data);

private:
    void ShowFirst(const S2C_MemoirsInfoData& data);
    void Show(const std::string& picture, const std::string& text);
};

// The last page of the memoirs: a summary, with the player's strongest point. The code is in
// MemoirsSummary.cpp.
struct MemoirsSummary : Elements {
    EL(Image, lastFrameImg);
    EL(Image, lastHeadImg);
    EL(Label, lastNameTxt);
    struct Item : Elements {
        Element<Image> icon{*this, "Icon"};
        Element<Label> name{*this, "Name"};

        void Show(const std::string& picture, const std::string& text);
    };
    Numbered<Item> items{*this, "Item", 6};
    EL(Slider, starFillImg);
    EL(Slider, cardFillImg);
    EL(Label, cardNumTxt);
    EL(Slider, achieveFillImg);
    EL(Label, achieveNumTxt);
    EL(Label, relicsNumTxt);
    struct HonorItem : Elements {
        EL(Image, medalImg);
        EL(Image, iconImg);
        EL(Label, nameTxt);
        EL(Label, percentTxt);

        void Show(const std::string& name, const std::string& icon, int surpassed, int tier);
    };
    Rows<HonorItem> honorItem{*this, "honorItem"};

    void Show(const S2C_MemoirsInfoData& data);

private:
    void ShowItems(const S2C_MemoirsInfoData& data);
    void ShowHonors(const S2C_MemoirsInfoData& data);
};

// The memoirs' head and frame, or the account's current ones if the memoirs have none.
std::string MemoirsHead(const S2C_MemoirsInfoData& data);
std::string MemoirsFrame(const S2C_MemoirsInfoData& data);
std::string RankSign(int rank);

}  // namespace vobrk
