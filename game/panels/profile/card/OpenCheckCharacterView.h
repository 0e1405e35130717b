#pragma once
#include <string>

#include "engine/world/Component.h"

namespace vobrk {

// Lets players open their own page with a press on their own picture. The code that shows the picture says
// whose it is:
//     headImage->Owner()->AddComponent<OpenCheckCharacterView>()->sendMessage = userId;
class OpenCheckCharacterView : public Component {
public:
    inline static Ref<OpenCheckCharacterView> Instance;  // the one that woke last

    std::string sendMessage;  // another player's picture opens nothing

protected:
    void Awake() override;
};

}  // namespace vobrk
