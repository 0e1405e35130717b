#pragma once
#include <SDL2/SDL.h>

#include <memory>
#include <optional>
#include <vector>

namespace vobrk {

// A screen's texture. Many sheets lie on it side by side: neighbours on the screen take one draw call
// together.
class Texture {
public:
    Texture(std::weak_ptr<void> device, SDL_Renderer* renderer, int width, int height, bool isNearest);
    ~Texture();  // a screen that has ended took it along

    std::optional<SDL_Rect> Take(int width, int height);  // none if there is no room for it
    void GiveBack(const SDL_Rect& place);

    SDL_Texture* Handle() const { return handle; }
    const int width, height;
    const bool isNearest;

private:
    // Sheets of about the same height stand side by side on it.
    struct Shelf {
        int top, height;
        std::vector<SDL_Rect> taken;                      // from the left
        std::optional<int> Gap(int wide, int end) const;  // the first one's left
    };
    std::weak_ptr<void> device;
    SDL_Texture* handle;
    std::vector<Shelf> shelves;  // from the top, without gaps
};

// A screen's copy of a sheet, for as long as somebody holds it.
struct SheetCopy {
    std::shared_ptr<Texture> texture;  // none once others have needed the space
    SDL_Rect place;
    int drawnIn;  // the last frame that showed it
    ~SheetCopy() { GiveBack(); }
    void GiveBack();
};

// All textures of a screen. What hasn't been seen for a while makes room for others: a page that is closed, a
// scene that was left.
class Textures {
public:
    std::shared_ptr<SheetCopy> MakeRoom(const std::shared_ptr<void>& device, SDL_Renderer* renderer,
                                        int width, int height, bool isNearest, bool isShared);
    int frame = 0;
    bool areShared = true;

private:
    std::shared_ptr<SheetCopy> FindRoom(int width, int height, bool isNearest);
    void GiveBackUnseen();

    std::vector<std::weak_ptr<Texture>> shared;
    std::vector<std::weak_ptr<SheetCopy>> copies;  // on those
};

}  // namespace vobrk
