#pragma once

// At a desk the right button takes, opens and talks. In the town, where people stand close together, it means
// whom one points at, and not who is nearer.
namespace vobrk::TownMouse {

bool TakesPress();  // false: this one is like any other

}  // namespace vobrk::TownMouse
