#pragma once
#include <functional>

#include "engine/ui/RecyclingRows.h"
#include "game/account/relics/MyRelicsData.h"

namespace vobrk {

// A relic in a list, with its level and stars, and what can be done with it. Its layout is
// "^^RelicItem.prefab".
struct RelicItem : Elements {
    EL(Box, canvasGroup);  // pale if the relic isn't owned
    EL(Image, iconImage);
    EL(Label, nameText);
    EL(Box, starContainer);
    Numbered<Image> star{*this, "star", 5};
    EL(Image, awakenedMark);
    EL(Label, levelText);
    EL(Image, upgradeBadge);
    EL(Label, assembleMark);
    EL(Image, badge);  // it can get a star

    void ShowFace(const MyRelicsData& relic);  // only the relic, without what can be done with it
    void Show(const MyRelicsData& relic);
};

// A line of a list of relics: the title of a section, or up to six of its relics.
struct RelicsItemGroup : Elements {
    EL(Box, titleObj);
    EL(Label, titleText);
    EL(Label, descText);
    Rows<RelicItem> relic{*this, "relic"};
};

struct RelicLine {
    std::string section;
    std::vector<std::string> ids;  // empty: the section's title

    bool IsTitle() const { return ids.empty(); }
};

// Sections come in the order of their first relics. Relics for which `sectionOf` returns an empty text are
// left out.
using SectionOf = std::function<std::string(const RelicsConfigRow& row)>;
std::vector<RelicLine> LinesOf(const std::vector<std::string>& relics, const SectionOf& sectionOf);

}  // namespace vobrk
