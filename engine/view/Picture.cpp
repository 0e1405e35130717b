#include "engine/view/Picture.h"

#include <SDL2/SDL_image.h>

#include <cstring>
#include <memory>
#include <stdexcept>
#include <string>

namespace vobrk {

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface Checked(SDL_Surface* surface, const char* what) {
    if (!surface) throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
    return {surface, SDL_FreeSurface};
}

Picture Copy(Surface plain) {
    if (plain->format->format != SDL_PIXELFORMAT_RGBA32) {
        plain = Checked(SDL_ConvertSurfaceFormat(plain.get(), SDL_PIXELFORMAT_RGBA32, 0),
                        "can't convert a picture");
    }
    Picture picture(plain->w, plain->h);
    for (int y = 0; y < plain->h; y++) {
        std::memcpy(&picture.At(0, y), static_cast<char*>(plain->pixels) + y * plain->pitch,
                    plain->w * sizeof(Pixel));
    }
    return picture;
}

SDL_RWops* Stream(std::string_view bytes) {
    return SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
}

}  // namespace

Picture Picture::Read(std::string_view bytes) {
    return Copy(Checked(IMG_Load_RW(Stream(bytes), 1), "can't read a picture"));
}

Picture Picture::ReadDrawing(std::string_view svg, int width, int height) {
    std::string text(svg);  // the reader wants a closing zero
    SDL_RWops* stream = SDL_RWFromConstMem(text.c_str(), static_cast<int>(text.size() + 1));
    SDL_Surface* drawn = IMG_LoadSizedSVG_RW(stream, width, height);
    SDL_RWclose(stream);
    return Copy(Checked(drawn, "can't read a drawing"));
}

void Picture::WritePng(const std::filesystem::path& file) const {
    auto* bytes = const_cast<Pixel*>(pixels.data());
    Surface surface = Checked(SDL_CreateRGBSurfaceWithFormatFrom(
                                  bytes, width, height, 32, width * sizeof(Pixel), SDL_PIXELFORMAT_RGBA32),
                              "can't write a picture");
    if (IMG_SavePNG(surface.get(), file.c_str()) != 0) {
        throw std::runtime_error("can't write " + file.string() + ": " + SDL_GetError());
    }
}

}  // namespace vobrk
