#include "engine/view/Letters.h"

#include <SDL2/SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <utility>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/view/Sheet.h"

namespace vobrk {

namespace {

constexpr const char* fontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr int sheetSize = 512;  // small: the frame that begins one clears it and takes it to the screen
constexpr int measured = 100;   // the height at which the font is measured

Kept<Letters> letters{Lifetime::Process};

TTF_Font* OpenFont() {
    const int file = open(fontFile, O_RDONLY | O_CLOEXEC);
    const off_t size = file < 0 ? 0 : lseek(file, 0, SEEK_END);
    // Maps the font into memory: if it were read as a file, it would be searched again for each letter.
    void* bytes = mmap(nullptr, static_cast<size_t>(size), PROT_READ, MAP_PRIVATE, file, 0);
    if (file >= 0) close(file);
    TTF_Init();
    TTF_Font* font = bytes == MAP_FAILED
                         ? nullptr
                         : TTF_OpenFontRW(SDL_RWFromConstMem(bytes, static_cast<int>(size)), 1, measured);
    if (!font) Log::Error("texts stay blank, there is no font: {0}", fontFile);
    return font;
}

// The one font, at this size; none when this machine hasn't got it: letters stay blank.
TTF_Font* FontOf(int pixels, int outline = 0) {
    static TTF_Font* const font = OpenFont();
    static int size = measured;
    if (!font) return nullptr;
    if (std::exchange(size, pixels) != pixels) TTF_SetFontSize(font, pixels);
    if (TTF_GetFontOutline(font) != outline) TTF_SetFontOutline(font, outline);
    return font;
}

}  // namespace

Letters& Letters::All() { return *letters; }

Letters::Face& Letters::FaceOf(int pixels) {
    return faces.try_emplace(pixels, Face{pixels, {}}).first->second;
}

float Letters::Advance(char32_t character) {
    auto [place, isNew] = advances.try_emplace(character, 0.6f);
    TTF_Font* font = isNew ? FontOf(measured) : nullptr;
    int advance = 0;
    if (font && TTF_GlyphMetrics32(font, character, nullptr, nullptr, nullptr, nullptr, &advance) == 0)
        place->second = static_cast<float>(advance) / measured;
    return place->second;
}

float Letters::LineHeight() {
    static const float height = [] {
        TTF_Font* font = FontOf(measured);
        return font ? static_cast<float>(TTF_FontLineSkip(font)) / measured : 1.2f;
    }();
    return height;
}

const Letters::Letter& Letters::Get(Face& face, char32_t character, int outline) {
    auto [place, isNew] = face.letters.try_emplace({character, outline});
    Letter& letter = place->second;
    if (!isNew) return letter;
    TTF_Font* font = FontOf(face.pixels, outline);
    if (!font) return letter;

    int left = 0;
    TTF_GlyphMetrics32(font, character, &left, nullptr, nullptr, nullptr, nullptr);
    letter.left = static_cast<float>(std::min(left, 0) - outline);
    SDL_Surface* drawn =
        character == ' ' ? nullptr : TTF_RenderGlyph32_Blended(font, character, {255, 255, 255, 255});
    if (!drawn) return letter;

    auto alpha = [drawn](int x, int y) {
        auto* row = reinterpret_cast<const uint32_t*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch);
        return static_cast<uint8_t>(row[x] >> 24);
    };
    // The letter comes as high as a line. Of its empty rows, one above and one below are kept, which smooth
    // the edges.
    auto isEmpty = [&](int y) {
        for (int x = 0; x < drawn->w; x++) {
            if (alpha(x, y) != 0) return false;
        }
        return true;
    };
    int top = 0, bottom = drawn->h;
    while (top < bottom && isEmpty(top)) top++;
    while (top < bottom && isEmpty(bottom - 1)) bottom--;
    top = std::max(top - 1, 0);
    bottom = std::min(bottom + 1, drawn->h);

    Picture picture(drawn->w, bottom - top);
    for (int y = top; y < bottom; y++) {
        for (int x = 0; x < drawn->w; x++) picture.At(x, y - top) = {255, 255, 255, alpha(x, y)};
    }
    letter.below = static_cast<float>(top);
    SDL_FreeSurface(drawn);
    Store(letter, picture);
    return letter;
}

const Letters::Letter& Letters::White() {
    if (!white.sheet) {
        Store(white, Picture(4, 4, {255, 255, 255, 255}));
        white.onSheet = {white.onSheet.x + 1, white.onSheet.y + 1, 2, 2};  // far from what lies beside it
        white.sheet->AddOpaque(white.onSheet);
    }
    return white;
}

void Letters::Store(Letter& letter, const Picture& drawn) {
    // One pixel apart, so that scaled letters don't show their neighbours.
    int width = drawn.Width() + 1, height = drawn.Height() + 1;
    if (nextX + width > sheetSize) {
        nextX = 1;
        nextY += rowHeight;
        rowHeight = 0;
    }
    if (sheets.empty() || nextY + height > sheetSize) {
        int size = std::max({sheetSize, width + 1, height + 1});
        sheets.push_back(std::make_shared<Sheet>(Picture(size, size, {255, 255, 255, 0})));
        sheets.back()->hasEdges = true;
        nextX = nextY = 1;
        rowHeight = 0;
    }
    sheets.back()->Write(nextX, nextY, drawn);
    letter.sheet = sheets.back().get();
    letter.onSheet = {static_cast<float>(nextX), static_cast<float>(nextY), static_cast<float>(drawn.Width()),
                      static_cast<float>(drawn.Height())};
    nextX += width;
    rowHeight = std::max(rowHeight, height);
}

}  // namespace vobrk
