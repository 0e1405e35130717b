#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// A bar whose rectangle grows with its value; full is as large as the template has it.
class CustomBar : public Component {
public:
    bool isHorizontal = true;

    void SetBar(float value);  // 0 to 1

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override { full = GetComponent<Widget>()->sizeDelta; }

private:
    Vector2 full;
};

}  // namespace vobrk
