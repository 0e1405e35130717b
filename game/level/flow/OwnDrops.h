#pragma once

namespace vobrk {

// Fortune, stars and chests that only one player can see, in the battles of the camps and the sky. Nobody
// else can take them. So at the end all players get what is theirs, even if they have fallen, were led by the
// AI (which takes nothing) or went through the gate without opening their chest.
class OwnDrops {
public:
    static void Fetch();     // when the way out is taken: opens chests, collects gold
    static void TakeRest();  // a moment later, when the battle ends
};

}  // namespace vobrk
