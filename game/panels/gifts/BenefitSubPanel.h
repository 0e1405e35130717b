#pragma once
#include "engine/ui/ScrollRect.h"
#include "game/panels/gifts/CrystalSubPanel.h"
#include "game/panels/kit/GiftPack.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// Gift packs, with a tab for each column of the store: free packs, packs that change, and chains in which
// each pack opens the next.
class BenefitSubPanel : public BaseSubPanel {
public:
    struct Tab : Elements {
        EL(Label, nameText);
        EL(Image, iconImg);
    };
    struct GiftItem : GiftPack {
        EL(Button, refreshBtn);  // replaces it by another pack
        EL(Label, refreshText);
        EL(Button, videoBtn);   // pays with a video
        EL(Button, lockImage);  // the pack before it must be bought first
        EL(Image, lineImage);
    };
    Rows<Tab> columnTab{*this, "columnTab"};
    Rows<Tab> subTab{*this, "subTab"};
    EL(ScrollRect, scrollRect);
    Rows<GiftItem> pack{*this, "pack"};
    SubPanel<CrystalSubPanel> crystalPage{*this, "crystalPage"};
    EL(Label, noneText);

    // `third` is a pack of that column, or the place of one of its tabs.
    void OpenTab(int newColumn, int third) override;

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { OnShow(); }

private:
    void ShowSubTabs();
    void ShowPacks();
    std::vector<S2C_GiftPackData> PacksOf(int ofColumn) const;
    void ShowPack(GiftItem& card, const S2C_GiftPackData& data, bool isFirst);
    void ShowSlot(GiftItem& card, const S2C_GiftPackData& data);

    void Refresh(const std::string& slot);
    void LoadVideo();
    void PlayVideo(int pack, const std::string& slot);
    void OnWatched();
    void ResumeMusic();

    int column = 0, tab = 0;
    Tabs columns, tabs;
    Awaited refresh, claim;

    // The video that was started here, and the pack that it pays for.
    struct Video {
        int pack;
        std::string slot;
    };
    std::optional<Video> video;
    int loads = 0;
};

}  // namespace vobrk
