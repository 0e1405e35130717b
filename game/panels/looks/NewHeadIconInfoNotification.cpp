#include "engine/ui/Animate.h"
#include "engine/ui/ScrollRect.h"
#include "game/config/PlainLooks.h"
#include "game/config/tables/Profile.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/looks/LookItem.h"
#include "game/panels/looks/SweepLight.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/ui/BaseFullViewNotification.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/goods/Goods.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

// What other players see of an account: its face and frame, its title, and its emojis.
class NewHeadIconInfoNotification : public BaseFullViewNotification {
public:
    struct CosmeticItem : Elements {
        EL(Image, bgImg);
        EL(Image, iconImg);
        EL(Image, rarityImg);
        EL(Image, lightImg);  // it is the one shown
    };
    struct TitleItem : CosmeticItem {
        EL(Label, titleTMP);
        EL(SweepLight, flowLight);
    };
    struct Slot : Elements {
        EL(Image, iconImg);
        EL(Image, highLight);
    };
    Numbered<Button> pageBtn{*this, "PageBtn", pageCount};
    Element<ScrollRect> list{*this, "List"};
    Rows<CosmeticItem> headItem{*this, "headItem"};
    Rows<TitleItem> titleItem{*this, "titleItem"};

    EL(Image, iconImg);
    EL(Image, titleIconImg);
    EL(Label, titleTMP);
    EL(SweepLight, flowLight);
    EL(Label, iconNameTxt);
    EL(Label, introduceTxt);
    EL(Countdown, validityTimeText);
    EL(Label, headStateTxt);
    EL(Button, saveBtn);

    EL(Box, emojiEquipObj);
    Numbered<Slot> emojiSlot{*this, "EmojiSlot", PlainLooks::emojiSlots};
    EL(Button, emojiEquipCloseBtn);

    EL(Button, emojiPlayBtn);
    EL(Box, emojiPlayObj);
    EL(Image, emojiPlayCharacterImg);
    EL(Image, emojiPlayBubbleImg);
    EL(Image, emojiPlayImg);
    EL(Button, emojiReplayBtn);
    EL(Button, emojiPlayCloseBtn);

    void ShowWithParams(int page) {
        Show();
        OnPageBtnClick(page);
        Send(C2S_HeadInfoRefreshView());
    }

protected:
    void SetData() override { titleText->text = Utils::GetTranslationSafely("我的外观"); }
    void Awake() override;
    void OnShow() override {
        BaseFullViewNotification::OnShow();
        emojiEquipObj->SetActive(false);
        emojiPlayObj->SetActive(false);
    }
    void UpdateByReconnect() override { ShowPage(); }
    void OnHide() override {
        if (flash) flash->Kill();
        for (int i = 0; i < emojiSlot.Count(); i++) emojiSlot[i].highLight->SetActive(false);
        BaseFullViewNotification::OnHide();
    }

private:
    static constexpr int pageCount = 4;
    enum Page { Heads, Frames, Emojis, Titles };

    // A row of the table that the page shows.
    struct Cosmetic {
        std::string id, sprite, name, introduction;
        int rarity = 0;
        const PlayerTitleConfigRow* title = nullptr;
    };
    template <class Table>
    static std::vector<Cosmetic> RowsOf() {
        std::vector<Cosmetic> all;
        for (auto& row : Table::Instance->rowList()) {
            all.push_back({row.ID, row.SpritePath, row.Translate(row.Name_TxLocalize),
                           row.Translate(row.Introduce_TxLocalize), row.Rarity});
            if constexpr (std::is_same_v<Table, PlayerTitleConfig>) all.back().title = &row;
        }
        return all;
    }
    std::vector<Cosmetic> Listed() const;
    BaseProtocol::Strings Owned() const;
    bool IsWorn(const std::string& id) const;

    void OnPageBtnClick(int index);
    void OnSaveBtnClick();
    void OnEmojiEquipBtn(int slot);
    void OnEmojiReplayBtnClick();
    void ShowPage();
    void ShowItems(const std::vector<Cosmetic>& all, const BaseProtocol::Strings& owned);
    void ShowDetail(const Cosmetic& one, bool isOwned);
    template <class Reply>
    void TellWorn(const char* done, const char* failed) {
        OnReply<Reply>([this, done, failed](const Reply& reply) {
            const bool isDone = reply.rtCode == ApiMessage::Success;
            if (isDone) ShowPage();
            Toast(isDone ? done : failed);
        });
    }

    Tabs pageTabs;
    int page = Heads;
    std::string shown;  // an id
    Awaited wearing;
    TweenPtr flash;
};

void NewHeadIconInfoNotification::Awake() {
    BaseFullViewNotification::Awake();
    pageTabs.SetButtons({&pageBtn[Heads], &pageBtn[Frames], &pageBtn[Emojis], &pageBtn[Titles]});
    pageTabs.onSelect = [this](int index) { OnPageBtnClick(index); };
    saveBtn->SetClick([this] { OnSaveBtnClick(); });
    for (int i = 0; i < emojiSlot.Count(); i++) emojiSlot[i].SetClick([this, i] { OnEmojiEquipBtn(i); });
    emojiEquipCloseBtn->SetClick([this] { emojiEquipObj->SetActive(false); });
    emojiPlayBtn->SetClick([this] {
        emojiPlayObj->SetActive(true);
        OnEmojiReplayBtnClick();
    });
    emojiReplayBtn->SetClick([this] { OnEmojiReplayBtnClick(); });
    emojiPlayCloseBtn->SetClick([this] { emojiPlayObj->SetActive(false); });

    OnReply<S2C_HeadInfoRefreshView>([this](const S2C_HeadInfoRefreshView&) { ShowPage(); });
    TellWorn<S2C_ChangePlayerHead>("SaveHeadSuccess", "SaveHeadFail");
    TellWorn<S2C_ChangePlayerHeadFrame>("SaveHeadFrameSuccess", "SaveHeadFrameFail");
    TellWorn<S2C_ChangePlayerTitle>("SaveTitleSuccess", "SaveTitleFail");
    OnReply<S2C_ChangePlayerEmoji>([this](const S2C_ChangePlayerEmoji& reply) {
        const bool isDone = reply.rtCode == ApiMessage::Success && reply.newEmojiIndex >= 0 &&
                            reply.newEmojiIndex < emojiSlot.Count();
        if (!isDone) return Toast("SaveEmojiFail");
        ShowPage();
        Widget& light = *emojiSlot[reply.newEmojiIndex].highLight;
        light.SetActive(true);
        light.alpha = 0;
        flash = Tween::Sequence(this);
        flash->Append(Animate::Fade(*light.Owner(), 1, 0.3f));
        flash->Append(Animate::Fade(*light.Owner(), 0, 0.3f));
        flash->OnComplete([this, &light] {
            light.SetActive(false);
            emojiEquipObj->SetActive(false);
            Toast("SaveEmojiSuccess");
        });
    });
}

// --- The list, what is owned, and what is in use

// Owned ones come first, in the order in which the account got them.
std::vector<NewHeadIconInfoNotification::Cosmetic> NewHeadIconInfoNotification::Listed() const {
    std::vector<Cosmetic> all = page == Heads    ? RowsOf<PlayerHeadConfig>()
                                : page == Frames ? RowsOf<PlayerHeadFrameConfig>()
                                : page == Emojis ? RowsOf<PlayerEmojiConfig>()
                                                 : RowsOf<PlayerTitleConfig>();
    const auto owned = Owned();
    std::ranges::stable_sort(
        all, {}, [&](const Cosmetic& one) { return std::ranges::find(owned, one.id) - owned.begin(); });
    return all;
}

BaseProtocol::Strings NewHeadIconInfoNotification::Owned() const {
    const UserDataManager& user = User();
    if (page == Heads) return user.playerHeadArray;
    if (page == Frames) return user.playerHeadFrameArray;
    if (page == Titles) return user.playerTitleArray;
    BaseProtocol::Strings emojis;
    for (const S2C_LimitedInfoData& one : user.limitedInfo) {
        if (one.type == static_cast<int>(GoodsType::Emoji)) emojis.push_back(one.id);
    }
    emojis.insert(emojis.end(), user.playerEmojiArray.begin(), user.playerEmojiArray.end());
    return emojis;
}

bool NewHeadIconInfoNotification::IsWorn(const std::string& id) const {
    const UserDataManager& user = User();
    if (page == Emojis) return IsAmong(user.playerEmoji, id);
    return id == std::string(page == Heads    ? user.playerHead
                             : page == Frames ? user.playerHeadFrame
                                              : user.playerTitle);
}

// --- The details

void NewHeadIconInfoNotification::OnPageBtnClick(int index) {
    page = std::clamp(index, 0, pageCount - 1);
    shown.clear();
    for (const Cosmetic& one : Listed()) {
        if (shown.empty() && IsWorn(one.id)) shown = one.id;
    }
    pageTabs.ShowSelected(page);
    list->SetNormalizedPosition({0, 1});
    ShowPage();
}

void NewHeadIconInfoNotification::ShowPage() {
    const auto all = Listed();
    const auto owned = Owned();
    const auto one = std::ranges::find(all, shown, &Cosmetic::id);
    ShowItems(all, owned);
    if (one != all.end()) {
        ShowDetail(*one, IsAmong(owned, shown));
    } else if (!all.empty()) {
        shown = all.front().id;
        ShowPage();
    }
    const auto& worn = User().playerEmoji;
    for (int i = 0; i < emojiSlot.Count(); i++) {
        const auto* row = i < std::ssize(worn)
                              ? PlayerEmojiConfig::Instance->TryGet(worn[static_cast<size_t>(i)])
                              : nullptr;
        emojiSlot[i].SetActive(row != nullptr);
        if (row) emojiSlot[i].iconImg->SetSprite(row->SpritePath);
    }
}

void NewHeadIconInfoNotification::ShowItems(const std::vector<Cosmetic>& all,
                                            const BaseProtocol::Strings& owned) {
    auto show = [&](CosmeticItem& item, const Cosmetic& one, const char* plain, const char* pale,
                    const char* bar) {
        item.bgImg->SetSprite(IsAmong(owned, one.id) ? plain : pale);
        item.iconImg->SetSprite(one.sprite);
        item.iconImg->color.a = IsAmong(owned, one.id) ? 1 : 0.5f;
        item.rarityImg->SetActive(one.rarity >= 1);
        if (one.rarity >= 1) item.rarityImg->SetSprite(bar + std::to_string(one.rarity));
        item.lightImg->SetActive(one.id == shown);
        item.SetClick([this, id = one.id] {
            shown = id;
            ShowPage();
        });
    };
    const bool isTitles = page == Titles;
    const std::vector<Cosmetic> none;
    headItem.Fill(isTitles ? none : all, [&](CosmeticItem& item, const Cosmetic& one, int) {
        show(item, one, "CommonUI/CommonUI_midItemBar_1", "CommonUI/CommonUI_midItemBar_1_none",
             "CommonUI/CommonUI_midItemBarColor_");
    });
    titleItem.Fill(isTitles ? all : none, [&](TitleItem& item, const Cosmetic& one, int) {
        show(item, one, "CommonUI/CommonUI_longItemBar_1", "CommonUI/CommonUI_longItemBar_2",
             "CommonUI/CommonUI_longItemBarColor_");
        ShowTitle(*item.iconImg, *item.titleTMP, *item.flowLight, *one.title);
    });
}

void NewHeadIconInfoNotification::ShowDetail(const Cosmetic& one, bool isOwned) {
    iconNameTxt->text = one.name;
    iconNameTxt->textColor = UIUtils::GetGameItemColor(one.rarity);
    introduceTxt->text = one.introduction;
    iconImg->SetActive(!one.title);
    titleIconImg->SetActive(one.title != nullptr);
    one.title ? ShowTitle(*titleIconImg, *titleTMP, *flowLight, *one.title) : iconImg->SetSprite(one.sprite);
    emojiPlayBtn->SetActive(page == Emojis);

    const bool isWorn = IsWorn(one.id);
    saveBtn->text = Utils::GetTranslationSafely(page == Heads || page == Frames ? "保存" : "佩戴");
    saveBtn->SetActive(isOwned && !isWorn);
    headStateTxt->SetActive(!isOwned || isWorn);
    headStateTxt->text = Utils::GetTranslationSafely(isOwned ? "Wearing" : "NotUnLock");
    const auto* limited = page == Emojis ? FindLimited(GoodsType::Emoji, one.id) : nullptr;
    validityTimeText->SetActive(limited != nullptr);
    if (!limited) return validityTimeText->Stop();
    validityTimeText->SetEnd(limited->limitedTime, [this] {
        validityTimeText->SetActive(false);
        saveBtn->SetActive(false);
        headStateTxt->SetActive(true);
        headStateTxt->text = Utils::GetTranslationSafely("NotUnLock");
    });
}

// --- Using it

void NewHeadIconInfoNotification::OnSaveBtnClick() {
    if (page == Heads) {
        C2S_ChangePlayerHead request;
        request.newHead = shown;
        wearing.Ask<S2C_ChangePlayerHead>(request);
    } else if (page == Frames) {
        C2S_ChangePlayerHeadFrame request;
        request.newHeadFrame = shown;
        wearing.Ask<S2C_ChangePlayerHeadFrame>(request);
    } else if (page == Titles) {
        C2S_ChangePlayerTitle request;
        request.newTitle = shown;
        wearing.Ask<S2C_ChangePlayerTitle>(request);
    } else {
        emojiEquipObj->SetActive(true);
    }
}

void NewHeadIconInfoNotification::OnEmojiEquipBtn(int slot) {
    if (flash && flash->IsPlaying()) return;
    C2S_ChangePlayerEmoji request;
    request.newEmojiIndex = slot;
    request.newEmoji = shown;
    wearing.Ask<S2C_ChangePlayerEmoji>(request);
}

// --- An emoji as others see it

void NewHeadIconInfoNotification::OnEmojiReplayBtnClick() {
    const auto* row = PlayerEmojiConfig::Instance->TryGet(shown);
    if (!row) return;
    const MyRoleData* hero = User().GetRole(std::string(User().userChooseHero));
    if (hero) ShowWalking(*emojiPlayCharacterImg, *hero);
    emojiPlayImg->SetSprite(row->SpritePath);
    PlayAnew(*emojiPlayImg, row->IsBigEmoji ? "" : row->ResourcePath);  // big emojis have no animated picture
    Animate::Pop(*emojiPlayBubbleImg.Object(), 0.3f);
}

const auto registered = PanelClass<NewHeadIconInfoNotification>().Sample(0);

}  // namespace

}  // namespace vobrk
