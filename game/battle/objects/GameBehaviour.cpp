#include "game/battle/objects/GameBehaviour.h"

#include "game/battle/entity/PropertyHolder.h"

namespace vobrk {

void GameBehaviour::ReSetHolder() { propertyHolder = GetComponent<PropertyHolder>(); }

}  // namespace vobrk
