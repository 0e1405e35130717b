#include "engine/view/TextLayout.h"

#include <gmock/gmock.h>

namespace vobrk {
namespace {

using testing::ElementsAre;

// How many letters stand in each line.
std::vector<int> Lines(const std::string& text, TextStyle style) {
    std::vector<int> counts;
    float last = 0;
    for (auto& letter : LayOutText(text, style).letters) {
        if (counts.empty() || letter.box.x < last) counts.push_back(0);
        counts.back()++;
        last = letter.box.x;
    }
    return counts;
}

TEST(TextLayout, WrapsChineseAnywhereAndWordsAtBlanks) {
    TextStyle style{.size = 20, .width = 101};  // five characters of 20
    EXPECT_THAT(Lines("一二三四五六七", style), ElementsAre(5, 2));
    EXPECT_THAT(Lines("一二三四五，六七", style), ElementsAre(4, 4)) << "no line begins with a comma";
    EXPECT_THAT(Lines("一二\n三", style), ElementsAre(2, 1));
    EXPECT_THAT(Lines("wonder wonder wonder", style), ElementsAre(6, 6, 6));
    EXPECT_THAT(Lines("一二三四五六七", {.size = 20}), ElementsAre(7));
    EXPECT_FALSE(Lines("wwwwwwwwwwwwwwwwwwwwwwww", style).size() < 2) << "a word that is too long breaks too";
}

TEST(TextLayout, AlignsWithinTheWidth) {
    auto left = [](TextAlign align) {
        return LayOutText("一", {.size = 20, .width = 100, .align = align}).letters[0].box.x;
    };
    float start = left(TextAlign::Left);
    EXPECT_NEAR(left(TextAlign::Center) - start, 40, 0.1);
    EXPECT_NEAR(left(TextAlign::Right) - start, 80, 0.1);
    EXPECT_NEAR(LayOutText("一二", {.size = 20, .sharpness = 3}).size.x, 40, 0.1) << "sharper, not larger";
}

TEST(TextLayout, ColoursOnlyWhatIsMarkedAndKeepsOtherBrackets) {
    std::string text = "a<color=#FF8000>b</color><color=nonsense>c</color>";
    TextLayout rich = LayOutText(text, {.isRich = true});
    ASSERT_EQ(rich.letters.size(), 3 + std::string("<color=nonsense></color>").size());
    EXPECT_FALSE(rich.letters[0].ownColor);
    EXPECT_TRUE(rich.letters[1].ownColor);
    EXPECT_NEAR(rich.letters[1].color.g, 0.5f, 0.01f);
    EXPECT_EQ(LayOutText(text, {}).letters.size(), text.size());
}

}  // namespace
}  // namespace vobrk
