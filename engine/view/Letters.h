#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/view/Shapes.h"

namespace vobrk {

class Picture;
class Sheet;

// The letters drawn so far, in all sizes, on sheets of their own.
class Letters {
public:
    struct Letter {
        Sheet* sheet = nullptr;  // none for a blank
        Rect onSheet;
        float left = 0;   // from the pen to the piece's left edge
        float below = 0;  // from the line's top to the piece's
    };
    // All of one size.
    struct Face {
        int pixels = 0;
        std::map<std::pair<char32_t, int>, Letter> letters;
    };

    static Letters& All();

    // For letters one unit high. All sizes use the same widths, or a text would break elsewhere in another
    // window.
    float Advance(char32_t character);
    float LineHeight();

    Face& FaceOf(int pixels);
    // With `outline` pixels around it; such a letter is drawn beneath the plain one.
    const Letter& Get(Face& face, char32_t character, int outline = 0);

    // A piece of plain white on the letters' sheet: boxes and lines are drawn from it,
    // so that they and the texts on them take one draw call together.
    const Letter& White();

private:
    void Store(Letter& letter, const Picture& drawn);

    std::map<int, Face> faces;
    std::map<char32_t, float> advances;
    std::vector<std::shared_ptr<Sheet>> sheets;
    Letter white;
    int nextX = 0, nextY = 0, rowHeight = 0;  // on the last sheet
};

}  // namespace vobrk
