#pragma once
#include <functional>

#include "engine/ui/Elements.h"

namespace vobrk {

// A whole number between a button that lowers it and one that raises it. A held button goes on, faster
// and faster.
//     Stepper count{*this, "minusBtn", "countText", "plusBtn"};
//     count.SetRange(1, 99);
//     count.onChange = [this](int value) { ShowPrice(value); };
class Stepper {
public:
    Stepper(Elements& owner, const std::string& minus, const std::string& number, const std::string& plus)
        : minus(owner, minus), number(owner, number), plus(*this, owner, plus) {}

    std::function<void(int value)> onChange;  // by finger or code

    int Value() const { return value; }
    void SetValue(int wanted);
    void SetRange(int newLeast, int newMost);

private:
    struct LastElement : Element<Button> {
        LastElement(Stepper& stepper, Elements& owner, const std::string& name)
            : Element<Button>(owner, name), stepper(stepper) {}
        void OnBound() override { stepper.OnBound(); }
        Stepper& stepper;
    };

    void OnBound();
    void Take(const std::string& typed);
    void StepWhileHeld(Widget& button, int way);

    int value = 0, least = 0, most = INT32_MAX;
    Element<Button> minus;
    Element<Widget> number;  // a label, or a field to type into
    LastElement plus;
};

}  // namespace vobrk
