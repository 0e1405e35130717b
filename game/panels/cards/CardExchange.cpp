#include "game/panels/cards/CardExchange.h"

#include <charconv>

#include "engine/base/Kinds.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Prices.h"
#include "game/config/Steles.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Settings.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/cards/Decks.h"
#include "game/panels/kit/RuleButton.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<NewCardExchangeNotification> list;
const auto detail = PanelClass<NewCardOrSIgilExchangeDetailNotification>().Sample("Fire_EmberHeartCard", 0);
const auto container = PanelClass<NewCardOrSigilBaseNotification>().Sample(0, 0);

constexpr const char* pageNames[] = {"传说万能碑", "史诗万能碑", "魔印万能碑"};
constexpr const char* explanations[] = {"LegendExchange", "EpicExchange", "SigilExchange"};
constexpr int sigils = Steles::ForSigils;

Price PriceOf(int page) {
    const auto& money = *BaseSettingConfig::Instance->Get("CardOrSigilExchangeMoney");
    return {money.Value3.at(static_cast<size_t>(page)), money.Value4.at(static_cast<size_t>(page))};
}

const PetSigilConfigRow* FindSigil(const std::string& id) {
    int sigil = 0;
    std::from_chars(id.data(), id.data() + id.size(), sigil);
    return PetSigilConfig::Instance->TryGet(sigil);
}

std::vector<std::string> Offers(int page) {
    std::vector<std::string> offers;
    if (page == sigils) {
        for (const auto& row : PetSigilConfig::Instance->rowList()) {
            if (row.CanExchange) offers.push_back(std::to_string(row.ID));
        }
        return offers;
    }
    constexpr int rarities[] = {Steles::legend, Steles::epic};
    for (const auto& row : NewCardPackageConfig::Instance->rowList()) {
        if (row.CanExchange && row.Rarity == rarities[page] &&
            Decks::Owned().GetCardLevel(row.ID) < row.Level)
            offers.push_back(row.ID);
    }
    return offers;
}

void SetFace(CardFace& face, const std::string& id, int page) {
    face.cardTypeImage->SetActive(page != sigils);
    if (page != sigils) return face.SetNewCardPackage(id);
    const PetSigilConfigRow& row = *FindSigil(id);
    face.Root()->GetComponent<Widget>()->SetSprite(Text("Panels/card_{0}", row.Rarity));
    face.iconImage->SetSprite(row.UISprite);
    face.nameText->text = row.Translate(row.Name_TxLocalize);
    face.collectImage->SetActive(false);
    face.star.Fill(std::vector<int>(), [](auto&&...) {});
}

}  // namespace

// --- The details

void NewCardOrSIgilExchangeDetailNotification::Awake() {
    BaseUIPanel::Awake();
    exchangeBtn->Buys<S2C_ExchangeCardOrSigil>([this] {
        C2S_ExchangeCardOrSigil request;
        request.Type = page == sigils;
        request.id = id;
        return std::optional(request);
    });
    OnReply<S2C_ExchangeCardOrSigil>([this](const S2C_ExchangeCardOrSigil& reply) {
        if (reply.rtCode == ApiMessage::Success) Hide();
    });
}

void NewCardOrSIgilExchangeDetailNotification::ShowWithParams(std::string newId, int newPage) {
    id = std::move(newId);
    page = newPage;
    Show();
    SetFace(*face, id, page);
    int rarity = 0, pieces = 0;
    if (page == sigils) {
        const PetSigilConfigRow& row = *FindSigil(id);
        nameText->text = row.Translate(row.Name_TxLocalize);
        introduction->text = row.Translate(row.Introduction_TxLocalize);
        rarity = row.Rarity;
    } else {
        const NewCardPackageConfigRow& row = *NewCardPackageConfig::Instance->Get(id);
        nameText->text = Decks::NameOf(id);
        introduction->text = Decks::EffectOf(id, 0);
        rarity = row.Rarity;
        if (Decks::Owned().GetCardLevel(id) >= 0) pieces = row.LevelUpNeedMaterialNum.at(0);
    }
    nameText->textColor = UIUtils::GetGameItemColor(rarity);
    const Price price = PriceOf(page);
    exchangeBtn->Show(price.moneyType, price.num, UIUtils::Buying(nameText->text));
    caption->SetActive(pieces > 0);
    caption->text = Utils::FormatTerm("CardExchangePieces", pieces);
}

// --- The list

void NewCardExchangeNotification::Awake() {
    BaseSubPanel::Awake();
    AddListener(EventName::UserDataEvent::OnNewPackageAllPanelUpdate, Listener<>([this] { ShowPage(page); }));
}

void NewCardExchangeNotification::ShowPage(int newPage) {
    page = newPage;
    if (!IsShow()) Show();
    titleText->text = Utils::GetTranslationSafely(explanations[page]);
    const std::vector<std::string> offers = Offers(page);
    noneObj->SetActive(offers.empty());
    const Price price = PriceOf(page);
    const auto money = UIUtils::FindGoods(price.moneyType, "");
    showItem.Fill(offers, [&](Item& item, const std::string& id, int) {
        SetFace(item, id, page);
        if (money) item.costImage->SetSprite(money->icon);
        item.costText->text = std::to_string(price.num);
        item.SetClick(
            [this, id] { UIPanelManager::ShowPanel<NewCardOrSIgilExchangeDetailNotification>(id, page); });
    });
}

// --- The pages

void NewCardOrSigilBaseNotification::Awake() {
    BaseUIPanel::Awake();
    struct Head {
        const char* name;
        std::vector<int> pages;
    };
    const std::vector<Head> heads{{"卡牌万能碑", {0, 1}}, {"魔印万能碑", {2}}};
    btnItem.Fill(heads, [this](BtnItem& item, const Head& head, int place) {
        item.nameText->text = Utils::GetTranslationSafely(head.name);
        item.firstBtn->SetClick([this, place] { OnClickBtn(place, 0); });
        item.secondItem.Fill(head.pages, [&](SecondItem& second, int page, int index) {
            second.page = page;
            second.nameTxt->text = Utils::GetTranslationSafely(pageNames[page]);
            second.SetClick([this, place, index] { OnClickBtn(place, index); });
        });
    });
}

void NewCardOrSigilBaseNotification::ShowWithParams(int page, int secondPage) {
    Show();
    OnClickBtn(page, secondPage);
}

void NewCardOrSigilBaseNotification::OnClickBtn(int titleIndex, int index) {
    for (int i = 0; i < btnItem.Count(); i++) {
        btnItem[i].firstImg->SetActive(i == titleIndex);
        btnItem[i].entries->SetActive(i == titleIndex);
        for (int k = 0; k < btnItem[i].secondItem.Count(); k++)
            btnItem[i].secondItem[k].clickImg->SetActive(k == index);
    }
    const int page = btnItem[titleIndex].secondItem[index].page;
    titleText->text = Utils::GetTranslationSafely(pageNames[page]);
    ruleBtn.Object()->GetComponent<RuleButton>()->rule =
        page == sigils ? "SigilExchangeView" : "CardExchangeView";
    allview->ShowPage(page);
}

}  // namespace vobrk
