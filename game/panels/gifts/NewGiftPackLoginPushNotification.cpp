#include "game/panels/gifts/NewGiftPackLoginPushNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/config/tables/Funds.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/panels/gifts/Posters.h"
#include "game/panels/gifts/TodaysPosters.h"
#include "game/panels/kit/GiftPack.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const auto registered = PanelClass<NewGiftPackLoginPushNotification>().Sample("NamePost", 0);

// The town replaces the ids of posters that this player shouldn't see by empty texts.
std::vector<std::string> PostersLeft() {
    std::vector<std::string> posters;
    for (const std::string& id : User().loginPosterArray)
        if (LogInPosterConfig::Instance->TryGet(id)) posters.push_back(id);
    return posters;
}

}  // namespace

void NewGiftPackLoginPushNotification::Awake() {
    BaseUIPanel::Awake();
    closeBtn->SetClick([this] { Next(); });
    goBtn->SetClick([this] {
        const std::string followed = poster;
        Hide();
        Posters::Follow(followed);
    });
    OnReply<S2C_PaymentSuccessful>([this](const S2C_PaymentSuccessful&) { ShowButtons(); });
    checkIcon->SetActive(TodaysPosters::AreOff(User().lastLoginShowPoster));
    notShowBtn->SetClick([this] {
        checkIcon->SetActive(!checkIcon->Owner()->IsActive());
        TodaysPosters::SwitchOff(User().lastLoginShowPoster, checkIcon->Owner()->IsActive());
    });
}

void NewGiftPackLoginPushNotification::ShowWithParams(const std::string& id, int index) {
    poster = id;
    place = index;
    Show();
    ShowPoster();
}

// The first purchase has a panel of its own.
void NewGiftPackLoginPushNotification::ShowPoster() {
    if (poster == "Gift1") {
        if (User().firstRechargeInfo.curHasBuy == 0 &&
            !TodaysPosters::AreOff(User().LastLoginShowFirstRechange))
            Posters::Follow(poster);
        return Next();
    }
    const auto* row = LogInPosterConfig::Instance->TryGet(poster);
    if (!row) return Next();
    auto translate = [&](const std::string& term) { return term.empty() ? "" : row->Translate(term); };
    bgImg->SetSprite(row->posterBG);
    characterImg->SetSprite(row->postercharacterImg);
    titleText->text = translate(row->titleName_TxLocalize);
    nameText->text = translate(row->Name_TxLocalize);
    tipsText->text = translate(row->tips_TxLocalize);
    ShowButtons();
}

void NewGiftPackLoginPushNotification::ShowButtons() {
    const auto* row = LogInPosterConfig::Instance->TryGet(poster);
    const S2C_GiftPackData* pack = row ? AccountPacks::Find(row->giftPackID) : nullptr;
    const bool leads = Posters::Leads(poster);
    goBtn->SetActive(leads);
    buyBtn->SetActive(!leads && pack);
    if (!leads && pack) buyBtn->Show(pack->gifpackID, IsLeft(*pack));
}

void NewGiftPackLoginPushNotification::Next() {
    const std::vector<std::string> posters = PostersLeft();
    place++;
    if (place >= std::ssize(posters)) return Hide();
    poster = posters[static_cast<size_t>(place)];
    ShowPoster();
}

}  // namespace vobrk
