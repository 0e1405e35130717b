/*
 * Counts the enabled SpriteLighting components of the scene, so IsOn stays true until the last of
 * them is disabled.
 */
#include "game/view/map/SpriteLighting.h"

#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SpriteLighting> registered;
Kept<int> lit{Lifetime::Scene};

}  // namespace

bool SpriteLighting::IsOn() { return *lit > 0; }
void SpriteLighting::OnEnable() { ++*lit; }
void SpriteLighting::OnDisable() { --*lit; }

}  // namespace vobrk
