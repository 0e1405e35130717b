// Dragging sigils into a pet's slots and back into the bag. If the list changes meanwhile, the sigil that was
// picked up still counts.
#include <algorithm>
#include <cmath>

#include "game/account/money/Money.h"
#include "game/panels/pets/NewPetsGemEquipNotification.h"
#include "game/panels/pets/PetFace.h"
#include "game/panels/pets/Sigils.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

namespace {

constexpr const char *far = "NewPetsNotification/PetGemBar_light_1",
                     *near = "NewPetsNotification/PetGemBar_light_2",
                     *outside = "NewPetsNotification/PetGemBigBar_2_light_white",
                     *inside = "NewPetsNotification/PetGemBigBar_2_light_green";

Vector2 MiddleOf(const Widget& widget) {
    const Rect box = Utils::GetUIWorldRect(widget);
    return {box.x + box.width / 2, box.y + box.height / 2};
}

}  // namespace

void NewPetsGemEquipNotification::LetDrag(UIDragItem& icon, Carried what) {
    if (mode != Equip || what.sigil <= 0) return icon.SetDrag({});
    icon.SetDrag({.begin = [=, this] { OnBeginDrag(what); },
                  .move = [=, this](Vector2 place) { OnDrag(what, place); },
                  .end = [=, this](Vector2 place) { OnEndDrag(what, place); },
                  .cancel = [this] { StopDragging(); }});
}

void NewPetsGemEquipNotification::OnBeginDrag(Carried what) {
    if (carried.sigil != 0) return;  // one at a time
    carried = what;
    Choose(what.sigil);
    what.from < 0 ? LightSlots(-1) : lightImg->SetActive(true);
    lightImg->SetSprite(outside);
}

void NewPetsGemEquipNotification::OnDrag(Carried what, Vector2 place) {
    if (carried != what) return;
    what.from < 0 ? LightSlots(SlotAt(place)) : lightImg->SetSprite(IsInBag(place) ? inside : outside);
}

void NewPetsGemEquipNotification::OnEndDrag(Carried what, Vector2 place) {
    if (carried != what) return;
    const int index = what.from < 0 ? SlotAt(place) : -1;
    const bool isInBag = what.from >= 0 && IsInBag(place);
    StopDragging();
    if (isInBag || (index >= 0 && Utils::GetMoneyNum(what.sigil) > 0)) return Move(what, index);
    if (what.from < 0) return;
    kind = 0;  // lists all kinds again
    ShowAll();
}

void NewPetsGemEquipNotification::StopDragging() {
    carried = {};
    lightImg->SetActive(false);
    LightSlots(-1);
}

bool NewPetsGemEquipNotification::Takes(int index, int sigil) const {
    const MyPetData pet = FindPet(shownPet);
    const auto place = static_cast<size_t>(index);
    if (!pet.row || pet.petgemarray.at(place) < 0) return false;
    const int type = pet.row->JewelOrder.at(place);
    return type == 0 || type == Sigils::RowOf(sigil).Type;
}

int NewPetsGemEquipNotification::SlotAt(Vector2 place) {
    constexpr float radius = 80;
    for (int i = 0; i < slot.Count(); i++) {
        const Vector2 middle = MiddleOf(*slot[i].bgImg);
        if (Takes(i, carried.sigil) && std::hypot(place.x - middle.x, place.y - middle.y) < radius) return i;
    }
    return -1;
}

bool NewPetsGemEquipNotification::IsInBag(Vector2 place) const {
    constexpr float width = 240, height = 250;  // half of the bag's size
    const Vector2 middle = MiddleOf(*lightImg);
    return std::abs(place.x - middle.x) < width && std::abs(place.y - middle.y) < height;
}

void NewPetsGemEquipNotification::LightSlots(int nearest) {
    for (int i = 0; i < slot.Count(); i++) {
        const bool isLit = carried.sigil != 0 && Takes(i, carried.sigil);
        slot[i].lightImg->SetActive(isLit);
        slot[i].lightImg->SetSprite(i == nearest ? near : far);
        slot[i].bgImg.Object()->localScale = isLit ? Vector2{1.2f, 1.2f} : Vector2{1, 1};
    }
}

void NewPetsGemEquipNotification::Move(Carried what, int index) {
    C2S_EquipPetSigil request;
    request.petId = shownPet;
    request.sigilId = what.sigil;
    request.index = std::max(index, what.from);
    request.type = index < 0;
    moving.Ask<S2C_EquipPetSigil>(request);
}

}  // namespace vobrk
