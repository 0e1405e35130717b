#include "engine/base/Kinds.h"
#include "engine/view/parts/TextRenderer.h"
#include "game/config/tables/Talks.h"
#include "game/level/talks/NPCTalker.h"

namespace vobrk {

namespace {

// Shows somebody's name, in a text above them.
class PersonName : public Component {
    void Awake() override {
        talker = Owner()->GetComponentInParent<NPCTalker>();
        text = GetComponent<TextRenderer>();
    }
    void Update() override {
        const NPCTalkConfigRow* row = talker->npcTalkConfigRow;
        if (std::exchange(shown, row) == row) return;
        text->text = row ? row->Translate(row->Name_TxLocalize) : "";
    }

    NPCTalker* talker = nullptr;
    TextRenderer* text = nullptr;
    const NPCTalkConfigRow* shown = nullptr;  // set once the person has started
};
const Kinds<Component>::Of<PersonName> registered;

}  // namespace

}  // namespace vobrk
