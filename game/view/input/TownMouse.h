#pragma once

// On a desktop the right mouse button takes, opens and talks. In the town people stand close together, so
// there it means the person under the mouse, not the nearest one.
namespace vobrk::TownMouse {

bool TakesPress();  // false: handle this click as anywhere else

}  // namespace vobrk::TownMouse
