#include "game/ui/CursorManager.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Ui.h"
#include "engine/view/Input.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/core/SceneName.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<CursorManager> registered;

// Keys that are held together add up.
Vector2 HeldWay() {
    auto held = [](int key) { return static_cast<float>(Input::IsHeld(key)); };
    return {held(Key::Right) - held(Key::Left), held(Key::Up) - held(Key::Down)};
}

bool IsTouched() {
    return std::ranges::any_of(Input::Touches(),
                               [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
}

}  // namespace

void CursorManager::Init() {
    World::Instantiate("^^CursorManager.prefab", Canvas::Master().Owner());
    World::OnFrame(FramePhase::Input, &Watch);
}

// While no panel covers the scene, these keys move the hero.
void CursorManager::Watch() {
    if (!instance) return;
    const bool isFree = SceneName::IsLogin() || Ui::CoversScene();
    if (!isFree || IsTouched()) return instance->HideCursor();
    if (HeldWay() != Vector2() && !InputField::IsTyping()) instance->ShowCursor();
}

void CursorManager::ReadFields(FieldReader& reader) { reader.Read("speed", speed); }

void CursorManager::Awake() {
    instance = this;
    HideCursor();
}

void CursorManager::ShowCursor() {
    if (std::exchange(IsMoveCursorManager, true)) return;
    Owner()->SetActive(true);
}

void CursorManager::HideCursor() {
    IsMoveCursorManager = false;
    Owner()->SetActive(false);
}

void CursorManager::Update() {
    const int last = Owner()->Parent()->ChildCount() - 1;
    if (Owner()->SiblingIndex() != last) Owner()->SetSiblingIndex(last);  // over panels that came later
    if (InputField::IsTyping()) return;
    const auto place = Ui::ToScreen(*GetComponent<Widget>());
    if (Input::IsPressed(Key::Enter) && place && Ui::At(*place * Vector2()))
        return Ui::Tap(*place * Vector2());
    Move();
}

void CursorManager::Move() {
    Widget& arrow = *GetComponent<Widget>();
    const Vector2 edge = arrow.ParentWidget()->Size() * 0.5f;
    const Vector2 to =
        arrow.anchoredPosition + HeldWay() * (speed * static_cast<float>(World::Time().unscaledDelta));
    arrow.anchoredPosition = {std::clamp(to.x, -edge.x, edge.x), std::clamp(to.y, -edge.y, edge.y)};
}

}  // namespace vobrk
