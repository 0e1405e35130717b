#include <set>

#include "game/config/ConfigHelper.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Settings.h"
#include "game/core/Collections.h"
#include "game/panels/cards/Decks.h"
#include "game/panels/kit/CardFace.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

// Explains the types of cards, with a page for each, and the combos that their cards make.
class NewCombinationDrawingNotification : public BaseUIPanel {
public:
    struct NewCardScroll : Elements {
        EL(Image, icon);
        EL(Image, light);
    };
    struct CombinationCard : CardFace {
        EL(Image, light);
    };
    EL(Button, closeBtn);
    EL(Button, leftbtn);
    EL(Button, rightbtn);
    EL(Label, conbinationname);
    EL(Image, lefticon);
    EL(Image, righticon);
    Rows<Elements> singlelevel{*this, "singlelevel"};
    Rows<Elements> grouplevel{*this, "grouplevel"};
    Rows<Elements> assistlevel{*this, "assistlevel"};
    EL(Label, explain);
    EL(Label, play);
    EL(Label, introduce);
    Rows<NewCardScroll> conbinationcard{*this, "conbinationcard"};
    Rows<CombinationCard> card{*this, "card"};
    EL(Label, cardname);
    EL(Label, cardintroduce);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        std::set<int> types;
        for (const auto& row : NewCardPackageConfig::Instance->rowList()) types.insert(row.NewCardTypeConfig);
        CardType.assign(types.begin(), types.end());
        leftbtn->SetClick([this] { GetCard(Pageindex - 1); });
        rightbtn->SetClick([this] { GetCard(Pageindex + 1); });
        GetCard(0);
    }

private:
    void GetCard(int page) {
        if (page < 0 || page >= std::ssize(CardType)) return;
        Pageindex = page;
        leftbtn->SetActive(page > 0);
        rightbtn->SetActive(page + 1 < std::ssize(CardType));
        const int type = CardType[static_cast<size_t>(page)];
        GetCombCardName(*NewCardTypeConfig::Instance->Get(type));
        ShowStar(*BaseSettingConfig::Instance->Get(std::to_string(type)));

        Decks::Combos combos;
        for (const CardComboConfigRow& combo : CardComboConfig::Instance->rowList()) {
            if (std::ranges::any_of(combo.CardConfig, [&](const std::string& member) {
                    const auto* row = NewCardPackageConfig::Instance->TryGet(member);
                    return row && row->NewCardTypeConfig == type;
                }))
                combos.push_back(&combo);
        }
        conbinationcard.Fill(combos, [this](NewCardScroll& item, const CardComboConfigRow* combo, int index) {
            item.icon->SetSprite(combo->IconSpritePath);
            item.SetClick([this, combo, index] { UpDataCard(*combo, index); });
        });
        if (combos.empty()) return;
        UpDataCard(*combos[0], 0);
    }

    void GetCombCardName(const NewCardTypeConfigRow& type) {
        conbinationname->text = type.Translate(type.Name_TxLocalize);
        lefticon->SetSprite(type.Sprite);
        righticon->SetSprite(type.Sprite);
    }

    void ShowStar(const BaseSettingConfigRow& school) {
        Rows<Elements>* const ratings[] = {&singlelevel, &grouplevel, &assistlevel};
        Label* const texts[] = {explain.Get(), play.Get(), introduce.Get()};
        for (size_t i = 0; i < std::size(ratings); i++) {
            constexpr int most = 5;
            ratings[i]->Fill(std::vector<int>(most), [&](Elements& star, int, int index) {
                star.Root()->GetComponent<Widget>()->SetSprite(
                    index < school.Value3.at(i) ? "Signs/star" : "Signs/star_off");
            });
            texts[i]->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize(school.Value2.at(i), 0);
        }
    }

    // Shows a combo with its cards. A tap on a card explains it.
    void UpDataCard(const CardComboConfigRow& combo, int place) {
        for (int i = 0; i < conbinationcard.Count(); i++) conbinationcard[i].light->SetActive(i == place);
        card.Fill(combo.CardConfig, [this](CombinationCard& item, const std::string& id, int index) {
            item.SetNewCardPackage(id);
            item.light->SetActive(false);
            item.SetClick([this, id, index] {
                ShowLight(index);
                SetCardIntroduction(Decks::NameOf(id), Decks::EffectOf(id, 0));
            });
        });
        SetCardIntroduction(combo.Translate(combo.Name_TxLocalize),
                            combo.Translate(combo.Introduction_TxLocalize));
    }

    void ShowLight(int index) {
        for (int i = 0; i < conbinationcard.Count(); i++) conbinationcard[i].light->SetActive(false);
        for (int i = 0; i < card.Count(); i++) card[i].light->SetActive(i == index);
    }

    void SetCardIntroduction(const std::string& name, const std::string& introduction) {
        cardname->text = name;
        cardintroduce->text = introduction;
    }

    std::vector<int> CardType;
    int Pageindex = 0;
};

const PanelClass<NewCombinationDrawingNotification> registered;

}  // namespace

}  // namespace vobrk
