// Dragging sigils into a pet's slots and back into the bag. Whatever the list has become meanwhile, the one
// counts that was taken up.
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
        if (Takes(i, dragged) && std::hypot(place.x - middle.x, place.y - middle.y) < radius) return i;
    }
    return -1;
}

bool NewPetsGemEquipNotification::IsInBag(Vector2 place) const {
    constexpr float width = 240, height = 250;  // half of it
    const Vector2 middle = MiddleOf(*lightImg);
    return std::abs(place.x - middle.x) < width && std::abs(place.y - middle.y) < height;
}

void NewPetsGemEquipNotification::LetDrag(Item& item, int sigil) {
    if (mode != Equip) return item.iconImg->SetDrag({});
    item.iconImg->SetDrag({.begin =
                               [this, sigil] {
                                   if (dragged != 0) return;  // one at a time
                                   dragged = sigil;
                                   Choose(sigil);
                                   LightSlots(-1);
                               },
                           .move =
                               [this, sigil](Vector2 place) {
                                   if (dragged == sigil) LightSlots(SlotAt(place));
                               },
                           .end =
                               [this, sigil](Vector2 place) {
                                   if (dragged != sigil) return;
                                   const int index = SlotAt(place);
                                   StopDragging();
                                   if (index >= 0 && Utils::GetMoneyNum(sigil) > 0) Move(sigil, index, false);
                               },
                           .cancel = [this] { StopDragging(); }});
}

void NewPetsGemEquipNotification::LetDrag(Slot& from, int index, int sigil) {
    if (sigil <= 0) return from.iconImg->SetDrag({});
    from.iconImg->SetDrag({.begin =
                               [this, sigil] {
                                   if (dragged != 0) return;
                                   dragged = sigil;
                                   lightImg->SetActive(true);
                                   lightImg->SetSprite(outside);
                               },
                           .move =
                               [this, sigil](Vector2 place) {
                                   if (dragged == sigil)
                                       lightImg->SetSprite(IsInBag(place) ? inside : outside);
                               },
                           .end =
                               [this, sigil, index](Vector2 place) {
                                   if (dragged != sigil) return;
                                   const bool isInBag = IsInBag(place);
                                   StopDragging();
                                   if (isInBag) return Move(sigil, index, true);
                                   kind = 0;
                                   ShowAll();
                               },
                           .cancel = [this] { StopDragging(); }});
}

// Those that take what is dragged; one of them is under the finger.
void NewPetsGemEquipNotification::LightSlots(int nearest) {
    for (int i = 0; i < slot.Count(); i++) {
        const bool isLit = dragged != 0 && Takes(i, dragged);
        slot[i].lightImg->SetActive(isLit);
        slot[i].lightImg->SetSprite(i == nearest ? near : far);
        slot[i].bgImg.Object()->localScale = isLit ? Vector2{1.2f, 1.2f} : Vector2{1, 1};
    }
}

void NewPetsGemEquipNotification::StopDragging() {
    dragged = 0;
    lightImg->SetActive(false);
    LightSlots(-1);
}

void NewPetsGemEquipNotification::Move(int sigil, int index, bool isTaken) {
    chosen = sigil;
    C2S_EquipPetSigil request;
    request.petId = shownPet;
    request.sigilId = sigil;
    request.index = index;
    request.type = isTaken ? 1 : 0;
    moving.Ask<S2C_EquipPetSigil>(request);
}

}  // namespace vobrk
