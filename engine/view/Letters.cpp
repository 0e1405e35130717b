#include "engine/view/Letters.h"

#include <SDL2/SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <span>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/view/Sheet.h"

namespace vobrk {

namespace {

constexpr const char* fontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
constexpr int sheetSize = 1024;
constexpr int measured = 100;  // the height at which the font is measured

Kept<Letters> letters{Lifetime::Process};

// The font as if all of it were in memory: read as a file, it is gone through anew for each letter.
std::span<const char> Font() {
    static const std::span<const char> font = [] {
        const int file = open(fontFile, O_RDONLY | O_CLOEXEC);
        if (file < 0) return std::span<const char>();
        const auto size = static_cast<size_t>(lseek(file, 0, SEEK_END));
        void* bytes = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
        close(file);
        return bytes == MAP_FAILED ? std::span<const char>()
                                   : std::span(static_cast<const char*>(bytes), size);
    }();
    return font;
}

}  // namespace

Letters& Letters::All() { return *letters; }

Letters::Face& Letters::FaceOf(int pixels) {
    auto [place, isNew] = faces.try_emplace(pixels);
    Face& face = place->second;
    if (!isNew) return face;

    TTF_Init();
    TTF_Font* font =
        TTF_OpenFontRW(SDL_RWFromConstMem(Font().data(), static_cast<int>(Font().size())), 1, pixels);
    if (!font) {
        if (faces.size() == 1) Log::Error("texts stay blank, there is no font: {0}", TTF_GetError());
        return face;
    }
    face.font = std::shared_ptr<void>(font, [](void* font) { TTF_CloseFont(static_cast<TTF_Font*>(font)); });
    return face;
}

float Letters::Advance(char32_t character) {
    auto [place, isNew] = advances.try_emplace(character, 0.6f);
    auto* font = isNew ? static_cast<TTF_Font*>(FaceOf(measured).font.get()) : nullptr;
    int advance = 0;
    if (font && TTF_GlyphMetrics32(font, character, nullptr, nullptr, nullptr, nullptr, &advance) == 0)
        place->second = static_cast<float>(advance) / measured;
    return place->second;
}

float Letters::LineHeight() {
    auto* font = static_cast<TTF_Font*>(FaceOf(measured).font.get());
    return font ? static_cast<float>(TTF_FontLineSkip(font)) / measured : 1.2f;
}

const Letters::Letter& Letters::Get(Face& face, char32_t character, int outline) {
    auto [place, isNew] = face.letters.try_emplace({character, outline});
    Letter& letter = place->second;
    if (!isNew) return letter;
    auto* font = static_cast<TTF_Font*>(face.font.get());
    if (!font) return letter;

    int left = 0;
    TTF_SetFontOutline(font, outline);
    TTF_GlyphMetrics32(font, character, &left, nullptr, nullptr, nullptr, nullptr);
    letter.left = static_cast<float>(std::min(left, 0) - outline);
    SDL_Surface* drawn =
        character == ' ' ? nullptr : TTF_RenderGlyph32_Blended(font, character, {255, 255, 255, 255});
    if (!drawn) return letter;

    auto alpha = [drawn](int x, int y) {
        auto* row = reinterpret_cast<const uint32_t*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch);
        return static_cast<uint8_t>(row[x] >> 24);
    };
    // It comes as high as a line. Of what is empty one row is kept, which smooths its edge.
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
