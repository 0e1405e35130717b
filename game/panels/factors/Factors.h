#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/ui/Elements.h"
#include "game/ui/UIDragItem.h"

namespace vobrk {

class MyDropdown;
struct FactorConfigRow;

// What the panels of factors share. Light factors are materials of the account. Dark factors, and the effects
// and rewards of a nightmare, are only rows of FactorConfig.
namespace Factors {

using Ids = std::vector<int>;

enum Type { Light, Dark, Effect, Reward };

const FactorConfigRow* FindLight(int id);           // null if it is no light factor
Ids Owned(const std::map<int, int>& materials);     // the light ones among them
int StarsOf(const Ids& factors);                    // in all
void Sort(Ids& factors, bool isMaxToMin);           // by stars, then by id
std::string SortText(bool isMaxToMin);              // "从高到低"
void FillStarFilter(MyDropdown& dropdown);          // "all", then 1 to 6 stars

// How a factor looks and what it is called, whatever its type.
struct Look {
    std::string name, introduction, icon, bigIcon;
    Color color;
};
Look LookOf(const FactorConfigRow& row);

// How hard a run gets with this many light factors: 1 to 9; 0 without a difficulty. In the hardest difficulty
// the chapter's own steps count instead of the factors. The town shows the tiers of the first difficulty.
int NightmareTier(size_t factors);
std::string NightmareName(int tier);                // "噩梦-II"
// The tier's effects, then its rewards, at most `most` of each.
std::vector<const FactorConfigRow*> NightmareRows(int tier, size_t most);

}  // namespace Factors

// A factor in a list: picture, stars, name, and how many there are. Its layout is "^^FactorFace.prefab".
//     Rows<FactorFace> brilliance{*this, "brilliance"};
struct FactorFace : Elements {
    EL(UIDragItem, icon);
    EL(Image, star);
    EL(Label, nameText);
    EL(Label, num);

    void Show(const FactorConfigRow& row, int count = 1);
};

// A line that says what a factor does. Its layout is "^^FactorLine.prefab".
struct FactorLine : Elements {
    EL(Image, icon);
    EL(Label, explan);

    void Show(const FactorConfigRow& row);
    void ShowEmpty(const char* background);
};

// One factor in full, or a line for each of several. Its layout is "^^FactorDetails.prefab".
struct FactorDetails : Elements {
    EL(Image, Icon);
    EL(Label, titleText);  // a title for several factors
    EL(Label, nameText);
    EL(Label, Introduction);
    EL(Image, Light);
    Numbered<FactorLine> Explan{*this, "Explan", 6};
    EL(Button, moreBtn);  // opens the list with all lines

    void ShowOne(const FactorConfigRow& row);
    void ShowAll(const Factors::Ids& factors, const char* icon);
};

// How hard the run gets, and the effects and rewards of that. Its layout is "^^NightmareBox.prefab".
struct NightmareBox : Elements {
    EL(Image, DifficultyIcon);
    EL(Label, nameText);
    EL(Image, difficultyeffect);  // shown for a moment when it gets harder
    Numbered<FactorLine> difficulty{*this, "difficulty", 4};
    EL(Button, moreBtn);

    void Show(int tier);
};

}  // namespace vobrk
