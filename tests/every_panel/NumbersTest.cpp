#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/view/Picture.h"
#include "game/config/HubPages.h"
#include "game/config/tables/LobbyShop.h"
#include "game/panels/hub/HubEntries.h"
#include "tests/every_panel/PressedPanel.h"

using namespace vobrk;

namespace {

constexpr float leastContrast = 4.5f;

float Luminance(const Pixel& pixel) {
    auto light = [](uint8_t channel) {
        const float share = static_cast<float>(channel) / 255;
        return share <= 0.04f ? share / 12.92f : std::pow((share + 0.055f) / 1.055f, 2.4f);
    };
    return 0.2126f * light(pixel.r) + 0.7152f * light(pixel.g) + 0.0722f * light(pixel.b);
}

// The colours of a text: its own, and those that its marks name.
std::vector<Pixel> ColorsOf(const Widget& text) {
    auto channel = [](float share) { return static_cast<uint8_t>(std::lround(share * 255)); };
    std::vector<Pixel> colors{
        {channel(text.textColor.r), channel(text.textColor.g), channel(text.textColor.b), 255}};
    static constexpr std::string_view mark = "<color=#";
    for (size_t at = text.text.find(mark); at != std::string::npos; at = text.text.find(mark, at + 1)) {
        const long color = std::stol(text.text.substr(at + mark.size(), 6), nullptr, 16);
        colors.push_back({static_cast<uint8_t>(color >> 16), static_cast<uint8_t>(color >> 8),
                          static_cast<uint8_t>(color), 255});
    }
    return colors;
}

// Opens each panel, paints it, and compares the colours of prices and balances with the background around
// them.
class NumbersTest : public PressedPanel {
protected:
    void SetUp() override {
        if (!HasPictures()) GTEST_SKIP() << "the pictures behind the numbers aren't installed";
        PressedPanel::SetUp();
    }
    void TearDown() override {
        if (!IsSkipped()) PressedPanel::TearDown();
    }
    void VisitAll() {
        for (auto& [name, info] : PanelInfo::All()) Visit(name, info.sample);
        for (int page = 0; page < HubPages::Shop; page++) {
            if (HubPage::Of(page).Exists()) Visit("HuntingActivityNotification", PackPanelArgs(page, 0));
        }
        for (auto& row : OutsideShopConfig::Instance->rowList())
            Visit("NewStoreNotification", PackPanelArgs(row.ID));
        constexpr int least = 300;
        EXPECT_GT(compared, least);
    }

private:
    // Without the packages of pictures the game shows coloured boxes.
    static bool HasPictures() {
        const char* art = std::getenv("VOBRK_ART");
        if (!art) return false;
        std::ifstream portraits(std::filesystem::path(art) / "Portraits/Portraits.spriteatlas");
        for (std::string sprite; std::getline(portraits, sprite);) {
            if (sprite.find("\"BloodMage\"") != std::string::npos)
                return sprite.find("\"picture\"") != std::string::npos;
        }
        return false;
    }

    void Visit(const std::string& name, const std::vector<std::any>& values) {
        CloseAll();
        UIPanelManager::ShowPanelWith(name, values);
        hand.Wait(1.5);  // until it is fully shown
        std::vector<const Widget*> numbers;
        for (const Widget* widget : World::FindComponents<Widget>()) {
            if (IsNumber(*widget) && Ui::CenterOf(*widget)) numbers.push_back(widget);
        }
        if (numbers.empty()) return;
        const Picture picture = hand.Shoot();
        for (const Widget* number : numbers) {
            for (const Pixel& color : ColorsOf(*number)) Compare(picture, *number, color, name);
        }
    }

    // True for prices, balances and texts like "3/20".
    static bool IsNumber(const Widget& widget) {
        bool isInMark = false;
        for (const char letter : widget.text) {
            if (letter == '<') isInMark = true;
            if (!isInMark && !(letter >= '0' && letter <= '9') && letter != '/') return false;
            if (letter == '>') isInMark = false;
        }
        return !widget.text.empty();
    }

    void Compare(const Picture& picture, const Widget& number, const Pixel& color, const std::string& where) {
        const Rect box = *Ui::ToScreen(number) * number.Box();
        const int left = std::max(0, static_cast<int>(box.x)),
                  top = picture.Height() - static_cast<int>(box.y + box.height);
        const int right = std::min(picture.Width(), static_cast<int>(box.x + box.width));
        const int bottom = std::min(picture.Height(), top + static_cast<int>(box.height));
        auto isLetter = [&](int x, int y) {
            if (x < left || x >= right || y < std::max(top, 0) || y >= bottom) return false;
            const Pixel& pixel = picture.At(x, y);
            constexpr int likeness = 25;
            return std::abs(pixel.r - color.r) < likeness && std::abs(pixel.g - color.g) < likeness &&
                   std::abs(pixel.b - color.b) < likeness;
        };
        auto isNearLetter = [&](int x, int y, int distance) {
            for (int dy = -distance; dy <= distance; dy++) {
                for (int dx = -distance; dx <= distance; dx++) {
                    if (isLetter(x + dx, y + dy)) return true;
                }
            }
            return false;
        };
        std::vector<float> contrasts;
        for (int y = std::max(top, 0); y < bottom; y++) {
            for (int x = left; x < right; x++) {
                // Pixels right beside a letter are mixed with its colour.
                if (isNearLetter(x, y, 1) || !isNearLetter(x, y, 2)) continue;
                const auto [dark, light] = std::minmax(Luminance(picture.At(x, y)), Luminance(color));
                contrasts.push_back((light + 0.05f) / (dark + 0.05f));
            }
        }
        if (contrasts.empty()) return;  // it is outside the screen
        const auto middle = contrasts.begin() + std::ssize(contrasts) / 2;
        std::ranges::nth_element(contrasts, middle);
        compared++;
        EXPECT_GE(*middle, leastContrast) << where << ": " << PathOf(number) << " " << number.text;
    }

    int compared = 0;
};

TEST_F(NumbersTest, CanBeReadWithANewAccount) {
    Enter(false);
    VisitAll();
}

TEST_F(NumbersTest, CanBeReadWithAFullAccount) {
    Enter(true);
    VisitAll();
}

}  // namespace
