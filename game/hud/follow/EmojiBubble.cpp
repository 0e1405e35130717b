#include "game/hud/follow/EmojiBubble.h"

#include "engine/ui/parts/GlidroSequence.h"
#include "game/config/tables/Profile.h"
#include "game/ui/PlayAnimator.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

void EmojiBubble::Show(const std::string& emoji, bool hasRoom) {
    if (const auto* row = PlayerEmojiConfig::Instance->TryGet(emoji)) {
        ReturnBigEmoji();
        const bool isBig = row->IsBigEmoji && hasRoom;
        Root()->GetComponent<Widget>()->showsPicture = !isBig;
        emojiImage->SetActive(!isBig);
        if (isBig) {
            bigEmoji = ViewObjects::LoadSyncAndInstantiate(row->ResourcePath);
            if (bigEmoji) bigEmoji->SetParent(bigEmojiPos.Object(), false);
        } else {
            emojiImage->SetSprite(row->SpritePath);
            PlayAnimator(*emojiImage, {});  // from its beginning
            PlayAnimator(*emojiImage, row->IsBigEmoji ? "" : row->ResourcePath);
        }
    }
    SetActive(true);
    auto* sequence = Root()->GetComponent<GlidroSequence>();
    sequence->KillSequnce(false);
    sequence->Play();
    sequence->sequence->OnComplete([this] { Hide(); });
}

void EmojiBubble::Hide() {
    Root()->GetComponent<GlidroSequence>()->KillSequnce(false);
    Root()->localScale = {};  // from where it opens
    ReturnBigEmoji();
    SetActive(false);
}

void EmojiBubble::ReturnBigEmoji() { ViewObjects::ReturnGameObject(std::exchange(bigEmoji, nullptr).Get()); }

}  // namespace vobrk
