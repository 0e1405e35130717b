#pragma once

namespace vobrk {

// Players who have left a run by the menu. They keep their places, and the computer plays for them, as after
// a lost connection. Their own client has to tell the others, since nobody else can know the difference.
class GiveUps {
public:
    static void Tell();  // tells the others that the local player has left
    static bool Has(int playerId);
};

}  // namespace vobrk
