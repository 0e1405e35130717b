#pragma once
#include <string>

#include "engine/world/Component.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

class RedDotManager;
class RedDotNode;

// Shows a mark of the tree on a button or any other widget:
//     "parts": [["RedDot", {"nodeName": "LobbyUI_Mail", "redDotImage": {"o": "Badge"}}]]
// Whoever knows its name only when the game runs calls SetNode.
class RedDot : public Component {
public:
    Ref<SceneObject> redDotImage;

    // `once`: a click takes it away until the game ends. `refreshTree`: its whole tree is looked at soon, in
    // the town; otherwise it and what is below are at once, anywhere.
    void SetNode(const std::string& nodeName, bool once, bool refreshTree);
    void Clean();

    void Beat();

protected:
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Show(bool isShown);
    void OnClick();
    void Forget();
    void SetBeating(bool isShown);

    std::string nodeName;
    bool once = false;
    bool refreshTree = true;
    Ref<RedDotNode> node;
    Ref<RedDotManager> beating;  // among the marks that are shown
};

}  // namespace vobrk
