#pragma once
#include <deque>
#include <map>

#include "engine/ui/RecyclingRows.h"
#include "engine/ui/ScrollRect.h"
#include "game/panels/kit/RewardRow.h"
#include "game/protocol/messages/MailMessages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The account's letters on the left, the chosen one on the right. Players claim the goods of one letter or of
// all at once.
class MailNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct MailItemView : Elements {
        EL(Image, heightLightImageObj);
        EL(Image, mailIconImage);
        EL(Label, titleText);
        EL(Label, timeText);
        EL(Button, btn);
    };
    EL(Box, mailObj);
    EL(Label, noMailTextObj);
    RecyclingRows<MailItemView> mailScrollRect{*this, "mailScrollRect", "MailItem"};
    EL(Label, mailTitleText);
    EL(Label, authorText);
    EL(ScrollRect, textMessageScrollRect);
    EL(Label, textMessageText);
    EL(Box, itemMessageObj);
    RewardRow reward{*this, "reward"};
    EL(Button, receiveBtn);
    EL(Button, deleteBtn);
    EL(Button, oneReceiveBtn);
    EL(Button, oneDeleteBtn);

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;
    void UpdateByReconnect() override;

private:
    void UpdateView();
    void ShowItem(MailItemView& item, const S2C_MailData& mail);
    void Select(int mailId);
    void UpdateContentView();
    bool IsAsked(int mailId) const;
    void Claim(int mailId);
    void Delete(int mailId);
    void AskForAll(const char* question, const char* nothing, bool (*isMeant)(const S2C_MailData&),
                   size_t most, std::deque<int>& queue);
    void Update() override;

    int selected = -1;            // an id, since answers and new letters change the places
    std::map<int, double> asked;  // letters whose goods were asked for, and until when to wait
    double deletedAt = 0;
    std::deque<int> toClaim, toDelete;
};

}  // namespace vobrk
