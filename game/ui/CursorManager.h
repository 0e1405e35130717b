#pragma once
#include "engine/ui/Widget.h"

namespace vobrk {

// A pointer over all panels, for people who play by keyboard: the arrow keys move it, and Enter presses what
// lies beneath.
class CursorManager : public Component {
public:
    static void Init();  // from then on an arrow key that moves no hero shows it
    static CursorManager* Instance() { return instance.Get(); }

    void ShowCursor();
    void HideCursor();

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Update() override;

private:
    static void Watch();
    void Move();

    inline static Ref<CursorManager> instance;
    float speed = 200;  // units of the canvas a second
    bool IsMoveCursorManager = false;
};

}  // namespace vobrk
