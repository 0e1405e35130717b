#include "engine/view/Textures.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace vobrk {

namespace {
// What a battle draws fits on two of these, one for the world and one for what lies over it.
constexpr int sharedWidth = 4096, sharedHeight = 2048;
constexpr int largestShared = 2048 * 640;  // in pixels: large ones are alone on the screen anyway
}  // namespace

Texture::Texture(std::weak_ptr<void> device, SDL_Renderer* renderer, int width, int height, bool isNearest)
    : width(width),
      height(height),
      isNearest(isNearest),
      device(std::move(device)),
      handle(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height)) {
    if (!handle) throw std::runtime_error(std::string("can't use a picture: ") + SDL_GetError());
    if (isNearest) SDL_SetTextureScaleMode(handle, SDL_ScaleModeNearest);
}

Texture::~Texture() {
    if (auto alive = device.lock()) SDL_DestroyTexture(handle);
}

// The highest place that is free, there the leftmost: below or to the right of others.
std::optional<SDL_Rect> Texture::Take(int wanted, int high) {
    std::vector<int> lefts{0}, tops{0};
    for (const SDL_Rect& other : taken) {
        lefts.push_back(other.x + other.w);
        tops.push_back(other.y + other.h);
    }
    std::sort(lefts.begin(), lefts.end());
    std::sort(tops.begin(), tops.end());
    for (int top : tops) {
        for (int left : lefts) {
            const SDL_Rect place{left, top, wanted, high};
            if (left + wanted > width || top + high > height) continue;
            if (std::ranges::any_of(
                    taken, [&](const SDL_Rect& other) { return SDL_HasIntersection(&place, &other); }))
                continue;
            taken.push_back(place);
            return place;
        }
    }
    return std::nullopt;
}

void Texture::GiveBack(const SDL_Rect& place) {
    std::erase_if(taken, [&](const SDL_Rect& other) { return SDL_RectEquals(&place, &other); });
}

std::shared_ptr<SheetCopy> Textures::MakeRoom(const std::shared_ptr<void>& device, SDL_Renderer* renderer,
                                              int width, int height, bool isNearest, bool isShared) {
    isShared = isShared && width <= sharedWidth && height <= sharedHeight && width * height <= largestShared;
    std::erase_if(shared, [](auto& texture) { return texture.expired(); });
    for (auto& known : shared) {
        auto texture = known.lock();
        if (!isShared || texture->isNearest != isNearest) continue;
        if (auto place = texture->Take(width, height))
            return std::make_shared<SheetCopy>(std::move(texture), *place);
    }
    auto texture = std::make_shared<Texture>(device, renderer, isShared ? sharedWidth : width,
                                             isShared ? sharedHeight : height, isNearest);
    if (isShared) shared.push_back(texture);
    const SDL_Rect place = *texture->Take(width, height);
    return std::make_shared<SheetCopy>(std::move(texture), place);
}

}  // namespace vobrk
