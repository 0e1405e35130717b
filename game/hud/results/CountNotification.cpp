#include <algorithm>

#include "game/account/runs/RunResults.h"
#include "game/hud/results/Friendship.h"
#include "game/hud/results/PartyCard.h"
#include "game/hud/results/ShortCount.h"
#include "game/level/flow/ProcessManager.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

constexpr int CountNum = 6;  // the first ones of ProcessManager::Count

// What each player did in the run. The best at something is marked; others can be asked to become friends.
class CountNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        closeBtn->text = RunResults::GoOnText();
        closeBtn->SetClick([this] {
            RunResults::GoOn();
            Hide();
        });
        LogBtn->SetClick([this] {
            UIPanelManager::ShowPanel("EarnNotification");
            Hide();
        });
        OnReplyAlways<S2C_FriendConfirmTarget>(
            [this](const S2C_FriendConfirmTarget& reply) { OnFriendConfirmTargetCallBack(reply); });
        for (int i = 0; i < PlayerCount.Count(); i++) {
            PlayerCount[i].AddFriendBtn->SetClick([i] { OnAddFriendBtnClick(i); });
            PlayerCount[i].AddFriendBtn->SetActive(CanAddFriend(i));
        }
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        const auto best = BestCounts();
        for (int i = 0; i < PlayerCount.Count(); i++) {
            const LvPlayerInfo* player = PlayerAt(i);
            PlayerCount[i].SetActive(player);
            if (player) ShowPlayer(PlayerCount[i], *player, best);
        }
    }

private:
    using Counts = ProcessManager::Counts;

    struct Player : Elements {
        struct Count : Elements {
            EL(Label, CountText);
            EL(Image, Medal);
        };
        EL(Image, HeadIcon);
        EL(Image, HeadFrame);
        EL(Label, Name);
        Numbered<Count> count{*this, "Count", CountNum};
        EL(Button, AddFriendBtn);
    };
    EL(Button, closeBtn);
    EL(Button, LogBtn);
    Numbered<Player> PlayerCount{*this, "PlayerCount", 4};

    static const LvPlayerInfo* PlayerAt(int index) {
        const auto& players = LockvaneManager::Players();
        return index < std::ssize(players) ? players[static_cast<size_t>(index)].get() : nullptr;
    }
    static Counts CountsOf(const LvPlayerInfo& player) {
        const ProcessManager* level = ProcessManager::Instance();
        if (!level || !level->countDic.contains(player.trueIndex)) return {};
        return level->countDic.at(player.trueIndex);
    }
    static Counts BestCounts() {
        Counts best{};
        for (auto& player : LockvaneManager::Players()) {
            const Counts counts = CountsOf(*player);
            std::ranges::transform(best, counts, best.begin(), [](auto a, auto b) { return std::max(a, b); });
        }
        return best;
    }

    static void ShowPlayer(Player& row, const LvPlayerInfo& player, const Counts& best) {
        const RoomState& run = *RoomCustomDataManager::Instance();
        if (const auto role = RoomState::Of(run.playerRoleDataDic, player.id))
            HeadIconUtil::SetHeadIcon(*row.HeadIcon, role->role, role->curSkin);
        UIUtils::SetPlayerHeadFrameNew(*row.HeadFrame, RoomState::Of(run.PlayerHeadFrameDic, player.id));
        row.Name->text = PlayerNameOf(player);
        const Counts counts = CountsOf(player);
        for (int i = 0; i < CountNum; i++) {
            const int64_t count = counts[static_cast<size_t>(i)];
            const bool isBest = count != 0 && count == best[static_cast<size_t>(i)];
            row.count[i].CountText->text = ShortCount(count);
            row.count[i].CountText->textColor = isBest ? Color{1, 0.59f, 0.15f} : Color{};
            row.count[i].Medal->SetActive(isBest);
        }
    }

    // --- Friends

    static bool CanAddFriend(int index) {
        const LvPlayerInfo* player = PlayerAt(index);
        return player && Friendship::CanAsk(*player);
    }
    static void OnAddFriendBtnClick(int index) {
        if (const LvPlayerInfo* player = PlayerAt(index)) Friendship::Ask(*player);
    }
    void OnFriendConfirmTargetCallBack(const S2C_FriendConfirmTarget& reply) {
        if (reply.rtCode != ApiMessage::Success) return;
        for (int i = 0; i < PlayerCount.Count(); i++) {
            const LvPlayerInfo* player = PlayerAt(i);
            if (player && player->name == std::string(reply.proposerName))
                PlayerCount[i].AddFriendBtn->SetActive(false);
        }
    }
};

const PanelClass<CountNotification> registered;

}  // namespace

}  // namespace vobrk
