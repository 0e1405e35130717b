#pragma once
#include <string>

#include "engine/world/Component.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

class RedDotManager;
class RedDotNode;
class Widget;

// Shows a mark of RedDotManager's tree. In a layout it is a child of any button:
//     {"use": "^^RedDot.prefab", "set": {"RedDot": {"nodeName": "LobbyUI_Mail"}}}
// or a part of the button itself that names a picture in it. If the mark's name isn't known before the game
// runs, code calls SetNode.
class RedDot : public Component {
public:
    Ref<SceneObject> redDotImage;

    // `once`: a click hides the mark until the next login. `refreshTree`: the mark's whole tree is checked
    // soon, but only in the town. Otherwise only the mark and those below it are checked, at once and
    // anywhere.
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
    Widget* Button() const;
    void SetBeating(bool isShown);

    std::string nodeName;
    bool once = false;
    bool liesOnButton = false;  // as a child of it; otherwise as a part of it
    bool refreshTree = true;
    Ref<RedDotNode> node;
    Ref<RedDotManager> beating;  // among the marks that are shown
};

}  // namespace vobrk
