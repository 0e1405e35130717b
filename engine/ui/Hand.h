#pragma once
#include <string>

#include "engine/ui/Ui.h"
#include "engine/view/Picture.h"

namespace vobrk {

// Works the interface as a player's finger would: by places on the screen, through the real
// hit test. For tests and scripted runs.
class Hand {
public:
    explicit Hand(Vector2 screenSize = Widget::DesignSize) : screenSize(screenSize) {}

    // Passes time, frame by frame.
    void Wait(double seconds);

    // False when the widget isn't shown, lies beneath another or is switched off.
    bool Press(const Widget& widget);
    void PressAt(Vector2 place);
    void Drag(Vector2 from, Vector2 to);
    void Type(const std::string& text);
    void Key(int key);

    // What the screen shows, as a picture or in a file.
    Picture Shoot() { return Paint(screenSize); }
    void Shoot(const std::string& file) { Shoot().WritePng(file); }
    // To see what a test does: saves pictures, also as a wide phone and a tablet show it, in the folder that
    // VOBRK_PICTURES names.
    void Look(const std::string& name);

private:
    static Picture Paint(Vector2 size);
    void Frame();
    Vector2 screenSize;
};

}  // namespace vobrk
