#pragma once
#include <string>

#include "engine/world/Component.h"

namespace vobrk {

// Lets a player's own picture open the player's page. Whoever shows the picture says whose it is:
//     headImage->Owner()->AddComponent<OpenCheckCharacterView>()->sendMessage = userId;
class OpenCheckCharacterView : public Component {
public:
    inline static Ref<OpenCheckCharacterView> Instance;  // the one that woke last

    std::string sendMessage;  // somebody else's opens nothing

protected:
    void Awake() override;
};

}  // namespace vobrk
