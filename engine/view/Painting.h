#pragma once
#include <SDL2/SDL.h>

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/view/Screen.h"
#include "engine/view/Textures.h"

namespace vobrk {

// What is drawn, until it is painted: neighbours from one texture are one call.
class Painting {
public:
    void Clear(Color color);  // with all that was drawn before
    // The clip counts from the upper left corner.
    void Add(const SheetCopy& sheet, bool glows, const std::optional<Rect>& clip,
             std::span<const Vertex> quads);
    void PaintOn(SDL_Renderer* renderer) const;

    bool IsWhole() const { return background.has_value(); }  // nothing is left of what was there before
    bool IsEmpty() const { return !IsWhole() && calls.empty(); }
    bool IsSameAs(const Painting& other) const;
    void Reset();

private:
    struct Call {
        std::shared_ptr<Texture> texture;
        bool glows;
        std::optional<Rect> clip;
        size_t firstVertex;
        bool operator==(const Call&) const = default;
    };
    std::optional<Color> background;
    std::vector<Call> calls;
    std::vector<Vertex> vertices;  // four for each quad
};

}  // namespace vobrk
