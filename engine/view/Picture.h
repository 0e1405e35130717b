#pragma once
#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

namespace vobrk {

struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    bool operator==(const Pixel&) const = default;
};

// Pixels in memory, rows from the top.
class Picture {
public:
    Picture() = default;
    Picture(int width, int height, Pixel fill = {})
        : width(width), height(height), pixels(width * height, fill) {}

    // PNG, WebP or JPEG; throws when `bytes` are none of these.
    static Picture Read(std::string_view bytes);
    // A drawing (SVG), scaled to fit the size.
    static Picture ReadDrawing(std::string_view svg, int width, int height);
    void WritePng(const std::filesystem::path& file) const;

    int Width() const { return width; }
    int Height() const { return height; }
    Pixel& At(int x, int y) { return pixels[y * width + x]; }
    const Pixel& At(int x, int y) const { return pixels[y * width + x]; }
    std::vector<Pixel>& Pixels() { return pixels; }
    const std::vector<Pixel>& Pixels() const { return pixels; }

private:
    int width = 0;
    int height = 0;
    std::vector<Pixel> pixels;
};

}  // namespace vobrk
