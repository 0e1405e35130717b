#pragma once
#include <string>

#include "engine/ui/Widget.h"

namespace vobrk {

// Colours of design data, and the greyed and dimmed looks of what can't be used.
namespace Utils {

Color Int2Color(int Decimal);  // 0xRRGGBB; 0 is white
Color RGBAInt2Color(int r, int g, int b, int a = 255);
Color EdgeOf(const Color& letters);  // black or white: the outline that they stand out from
std::string ColorText(const std::string& text, const Color& color);  // for a part of a longer text

// The forms with "Single" change only the object itself, the others also everything below it.
void SetUIGrey(SceneObject& object);
void SetUINormal(SceneObject& object);
void SetUIGreySingle(SceneObject& object);
void SetUINormalSingle(SceneObject& object);
void SetUIGreyBtn(Widget& button, bool canClick = false);  // grey even if it can be clicked, to say why
void SetUINormalBtn(Widget& button);
void SetUsable(Widget& button, bool isUsable, bool canClickGrey = false);  // normal or grey

// These change the colours of pictures and texts, not a widget's own `alpha`, which animations use.
void SetDark(SceneObject& object);
void SetDarkAuto(SceneObject& object, float num);
void SetDarkNormal(SceneObject& object);

}  // namespace Utils

}  // namespace vobrk
