#include "game/ui/UIColors.h"

#include <cmath>

#include "engine/base/Text.h"

namespace vobrk {

namespace {

void SetGreyBelow(SceneObject& object, bool isGrey) {
    for (Widget* widget : object.GetComponentsInChildren<Widget>(true)) widget->isGrey = isGrey;
}

void SetAlphaBelow(SceneObject& object, float ofPictures, float ofTexts) {
    for (Widget* widget : object.GetComponentsInChildren<Widget>(true)) {
        if (widget->color.a > 0) widget->color.a = ofPictures;  // an invisible touch area stays invisible
        widget->textColor.a = ofTexts;
    }
}

}  // namespace

Color Utils::Int2Color(int Decimal) {
    return Decimal == 0 ? Color{} : RGBAInt2Color(Decimal >> 16 & 255, Decimal >> 8 & 255, Decimal & 255);
}

Color Utils::RGBAInt2Color(int r, int g, int b, int a) {
    auto share = [](int channel) { return static_cast<float>(channel) / 255; };
    return {share(r), share(g), share(b), share(a)};
}

Color Utils::EdgeOf(const Color& letters) {
    auto light = [](float share) { return std::pow(share, 2.2f); };
    const float luminance = 0.21f * light(letters.r) + 0.72f * light(letters.g) + 0.07f * light(letters.b);
    constexpr float middle = 0.2f;  // looks as far from black as from white
    return luminance < middle ? Color() : Color{0, 0, 0};
}

std::string Utils::ColorText(const std::string& text, const Color& color) {
    auto channel = [](float share) { return std::lround(share * 255); };
    return Text("<color=#{0:02X}{1:02X}{2:02X}>{3}</color>", channel(color.r), channel(color.g),
                channel(color.b), text);
}

void Utils::SetUIGrey(SceneObject& object) { SetGreyBelow(object, true); }
void Utils::SetUINormal(SceneObject& object) { SetGreyBelow(object, false); }
void Utils::SetUIGreySingle(SceneObject& object) { object.GetComponent<Widget>()->isGrey = true; }
void Utils::SetUINormalSingle(SceneObject& object) { object.GetComponent<Widget>()->isGrey = false; }

void Utils::SetUIGreyBtn(Widget& button, bool canClick) {
    SetUIGrey(*button.Owner());
    button.interactable = canClick;
}
void Utils::SetUINormalBtn(Widget& button) {
    SetUINormal(*button.Owner());
    button.interactable = true;
}
void Utils::SetUsable(Widget& button, bool isUsable, bool canClickGrey) {
    isUsable ? SetUINormalBtn(button) : SetUIGreyBtn(button, canClickGrey);
}

void Utils::SetDark(SceneObject& object) { SetAlphaBelow(object, 0.3f, 0.5f); }
void Utils::SetDarkAuto(SceneObject& object, float num) { SetAlphaBelow(object, num, num); }
void Utils::SetDarkNormal(SceneObject& object) { SetAlphaBelow(object, 1, 1); }

}  // namespace vobrk
