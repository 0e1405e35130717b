#pragma once

namespace vobrk {

class Widget;
struct NPCTalkConfigRow;

// Who speaks in a talk. Without a row it is the player.
void ShowTalkFace(const NPCTalkConfigRow* row, Widget& head, Widget& name);

}  // namespace vobrk
