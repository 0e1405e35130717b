#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// A bar whose rectangle grows with its value. When it is full, it is as large as in its template.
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
