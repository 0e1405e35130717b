#include "game/hud/talk/TalkFace.h"

#include "engine/ui/Widget.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/Talks.h"
#include "game/view/characters/PlayerFace.h"

namespace vobrk {

void ShowTalkFace(const NPCTalkConfigRow* row, Widget& head, Widget& name) {
    name.SetActive(row);
    if (row) {
        name.text = row->Translate(row->Name_TxLocalize);
        head.SetSprite(row->HeadSprite);
    } else if (const PropertyHolder* player = PropertyManager::LocalPlayer()) {
        ShowPlayerFace(head, *player);
    }
}

}  // namespace vobrk
