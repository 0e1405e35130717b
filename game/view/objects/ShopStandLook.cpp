#include <algorithm>
#include <cstdlib>

#include "engine/base/AlsoCall.h"
#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/TextRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/app/SpriteManager.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventBehaviour.h"
#include "game/core/EventName.h"
#include "game/level/shops/ShopStand.h"
#include "game/level/triggers/BaseTrigger.h"

namespace vobrk {

namespace {

constexpr Color Usual{1, 0.86f, 0.3f}, Cheaper{0.45f, 0.95f, 0.4f}, Dearer{1, 0.45f, 0.25f};

// A stand with the thing on sale and its price for the local player. The price is green if it is lower than
// usual, and red if it is higher. The discounts are shown above.
class BaseShopTriggerRenderController : public EventBehaviour {
    void ReadFields(FieldReader& reader) override {
        reader.Read("table", tableSprite);
        reader.Read("item", itemSprite);
        reader.Read("card", cardSprite);
        reader.Read("cardSign", cardSignSprite);
        reader.Read("cardType", cardTypeSprite);
        reader.Read("cardRarity", cardRaritySprite);
        reader.Read("light", lightSprite);
        reader.Read("price", price);
        reader.Read("reduced", reduced);
        reader.Read("reducedPercent", reducedPercent);
        reader.Read("tables", tables);
    }
    void Awake() override {
        stand = GetComponent<ShopStand>();
        lightSprite->Owner()->SetActive(false);
        AlsoCall(stand->onItemChange, [this] { Contained("shop stand", [this] { ShowItem(); }); });
        AlsoCall(GetComponent<BaseTrigger>()->onPlayerCanTriggerChange,
                 [this](bool canTrigger) { lightSprite->Owner()->SetActive(canTrigger); });
        AddListener(EventName::GameEvent::OnShopItemRefreh,
                    On(this, &BaseShopTriggerRenderController::RefreshPrice));
    }

    void ShowItem() {
        if (!tables.empty()) {
            tableSprite->sprite = SpriteManager::LoadSpriteForce(
                tables[static_cast<size_t>(stand->randomIndex) % tables.size()]);
        }
        const bool isCard = stand->curType == static_cast<int>(ItemType::Card);
        itemSprite->Owner()->SetActive(stand->curType != 0 && !isCard);
        for (SpriteRenderer* part : {cardSprite.Get(), cardSignSprite.Get()})
            part->Owner()->SetActive(isCard);
        ShowSign(*cardTypeSprite, "");
        ShowSign(*cardRaritySprite, "");
        if (stand->curType != 0) {
            Utils::ItemActions show;
            show.weapon = [this](const WeaponConfigRow& row) { ShowPicture(row.Sprite); };
            show.gold = [](const GoldConfigRow&) {};
            show.card = [this](const CardConfigRow& row) {
                ShowCard(row);
                ShowSign(*cardTypeSprite, row.CardTypeSprite);
                ShowSign(*cardRaritySprite, Text("MapItemCommon/cardRarityIcon_{0}", row.CardRarity));
            };
            show.skillHolder = [this](const SkillHolderConfigRow&) {
                ShowPicture("MapItemCommon/magicbook");
            };
            show.bottle = [this](const BottleConfigRow& row) { ShowPicture(row.Sprite); };
            show.materialFall = [this](const MaterialFallConfigRow& row) { ShowPicture(row.SpritePath); };
            show.cardPackage = [](const NewCardPackageConfigRow&) {};
            Utils::ItemTypeAction(stand->curType, stand->curItemConfig, show);
        }
        RefreshPrice();
    }

    void ShowPicture(const std::string& path) {
        const float height = Fit(*itemSprite, path, 1).y;
        constexpr float tableTop = 0.42f;
        Center(*itemSprite, tableTop + height / 2);
    }
    void ShowCard(const CardConfigRow& row) {
        constexpr float height = 0.82f;
        Fit(*cardSprite, Text("Panels/slot_{0}", row.CardRarity), 1);
        Center(*cardSprite, height);
        Fit(*cardSignSprite, row.Icon, 0.66f);
        Center(*cardSignSprite, height);
    }
    // Shows a picture that was made for panels, which may be larger than a hero. Returns its visible size.
    static Vector2 Fit(SpriteRenderer& shown, const std::string& path, float largest) {
        shown.sprite = SpriteManager::LoadSpriteForce(path);
        const Rect painted = shown.Painted();
        const Vector2 size{painted.width, painted.height};
        const float share = largest / std::max({size.x, size.y, largest});
        shown.Owner()->localScale = {share, share};
        return size * share;
    }
    static void Center(SpriteRenderer& shown, float height) {
        const Rect painted = shown.Painted();
        const Vector2 middle{painted.x + painted.width / 2, painted.y + painted.height / 2};
        shown.Owner()->localPosition = Vector2{0, height} - middle * shown.Owner()->localScale.x;
    }

    static void ShowSign(SpriteRenderer& sign, const std::string& path) {
        sign.Owner()->SetActive(!path.empty());
        if (!path.empty()) sign.sprite = SpriteManager::LoadSpriteForce(path);
    }

    void RefreshPrice() {
        if (!stand->shopRow) return;  // it hasn't started
        const PropertyHolder* player = PropertyManager::LocalPlayer();
        const ShopStand::Price cost = player ? stand->PriceFor(*player) : ShopStand::Price{stand->curPrice};
        price->text = stand->curPrice == 0 ? "" : std::to_string(cost.price);
        price->color = cost.price == stand->curPrice  ? Usual
                       : cost.price < stand->curPrice ? Cheaper
                                                      : Dearer;
        ShowReduction(*reduced, cost.reduced, "");
        ShowReduction(*reducedPercent, cost.reducedPercent / 10, "%");
    }
    void ShowReduction(TextRenderer& text, int amount, const char* unit) {
        const bool isShown = amount != 0 && stand->curType != 0;
        text.text = isShown ? Text("{0}{1}{2}", amount > 0 ? "-" : "+", std::abs(amount), unit) : "";
        text.color = amount > 0 ? Cheaper : Dearer;
    }

    ShopStand* stand = nullptr;
    Ref<SpriteRenderer> tableSprite, itemSprite, cardSprite, cardSignSprite, cardTypeSprite, cardRaritySprite,
        lightSprite;
    Ref<TextRenderer> price, reduced, reducedPercent;
    std::vector<std::string> tables;  // shows one of these by chance
};
const Kinds<Component>::Of<BaseShopTriggerRenderController> registered;

}  // namespace

}  // namespace vobrk
