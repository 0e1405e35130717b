#pragma once
#include <string>

#include "engine/ui/Elements.h"
#include "engine/ui/Notification.h"

namespace vobrk {

// Asks for consent to the user agreement and the privacy policy before anything else. A
// player who declines leaves the game; one who has agreed before isn't asked again.
class PrivacyPolicyPanel : public Component, public Elements {
public:
    static PrivacyPolicyPanel* Instance() { return instance.Get(); }

    EL(Button, serverBtn);
    EL(Button, policyBtn);
    EL(Button, agreeBtn);
    EL(Button, cancelBtn);

    bool IsAgree() const { return isAgree; }

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    void Update() override;
    void OnServeBtnClick();
    void OnPolicyBtnClick();
    void OpenPage(const std::string& page) const;
    void OnAgreeBtnClick();
    void OnCancelBtnClick();

    inline static Ref<PrivacyPolicyPanel> instance;
    std::string webHost;  // of both documents
    bool isAgree = false;
};

}  // namespace vobrk
