#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"

namespace vobrk {

// Places, draws and touches all widgets there are.
class Ui {
public:
    // From here on the stage shows the widgets in front of its scene, and they get its fingers.
    static void Open();

    // Once a frame: where everything lies now, then the picture of it.
    static void Arrange(Vector2 screenSize);
    static Vector2 ScreenSize();  // as last arranged for
    static void Draw(SpriteBatch& batch);

    // Hands the frame's fingers and typed letters to the widgets beneath them.
    static void HandleInput();
    static void Tap(Vector2 screenPlace);  // as a finger that comes and goes at once

    // What lies at a place of the screen and catches fingers, or the mouse; the topmost one.
    static Widget* At(Vector2 screenPlace, bool isMouse = false);
    static bool CoversScene();  // something keeps fingers from all that lies behind it, as dialogs do

    // From a widget's units to the screen's, as last arranged. None for one that is not shown.
    static std::optional<Affine> ToScreen(const Widget& widget);
    static std::optional<Vector2> CenterOf(const Widget& widget);  // on the screen

    // The visible tree: names, texts and pictures, a line each.
    static std::string Dump();

private:
    struct Shown;
    struct State;
    static State& TheState();
    struct Above;
    static void Place(SceneObject& object, const Above& above);
    static void DrawOne(SpriteBatch& batch, const Shown& shown, DrawOrder order);
};

}  // namespace vobrk
