#include "engine/base/Kinds.h"
#include "game/ai/talks/BaseTalk.h"
#include "game/battle/drops/Items.h"
#include "game/battle/drops/Protection.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/RunShops.h"
#include "game/config/tables/Weapons.h"
#include "game/core/Probability.h"
#include "game/level/flow/SaveLogDataManager.h"
#include "game/level/shops/ShopStand.h"

namespace vobrk {
namespace {

std::string NameTerm(int type, const std::string& id) {
    std::string term;
    auto take = [&term]<class T>(T&) {
        return [&term](const typename T::Row& row) { term = T::GetTxLocalizeTerm(row.Name_TxLocalize); };
    };
    Utils::ItemActions names;
    names.weapon = take(*WeaponConfig::Instance);
    names.card = take(*CardConfig::Instance);
    names.bottle = take(*BottleConfig::Instance);
    names.materialFall = take(*MaterialFallConfig::Instance);
    Utils::ItemTypeAction(type, id, names);
    return term;
}

// Goes on selling until the player stops buying. A talk shows three answers, so such a shop has two goods.
class ShopTalk : public BaseTalk {
public:
    void ReadFields(FieldReader& reader) override {
        ReadNeeded(reader, "shopConfigArray", shopConfigArray);
        reader.Read("shopConfigProbabilityList", shopConfigProbabilityList);
    }
    void OnStart() override {
        BaseTalk::OnStart();
        std::string& shop = Npc().shopConfig;
        if (shop.empty()) {
            const bool isDrawn = shopConfigArray.size() > 1;
            shop =
                shopConfigArray.at(isDrawn ? Utils::CalculateProbability(shopConfigProbabilityList, 100) : 0);
        }
        row = ShopConfig::Instance->Get(shop);
        isOffered = false;
    }

protected:
    int OnTalk() override {
        SaveLogDataManager* log = SaveLogDataManager::Instance();
        if (!isOffered) {
            if (log) log->BeginUseShop(*holder);
        } else if (IsAnswered()) {
            const int answer = Tree().selectIndex;
            if (answer < 0 || answer >= std::ssize(row->ItemId)) {
                if (log) log->EndUseShop(*holder);
                return 0;
            }
            Sell(answer, log);
        } else {
            return Again();
        }
        isOffered = true;
        Offer();
        return Again();
    }

private:
    ShopStand::Price Price(int i) const {
        return ShopStand::PriceOf(row->Type.at(i), row->Price.at(i), *holder);
    }

    void Offer() const {
        if (!holder->isLocalPlayer()) return;
        SelectItemData answers;
        for (int i = 0; i < std::ssize(row->ItemId); i++) {
            answers.strList.push_back(NameTerm(row->Type.at(i), row->ItemId[i]));
            answers.costTypeList.push_back(0);
            const auto [price, reduced, reducedPercent] = Price(i);
            answers.costNumList.push_back(price);
            answers.cheapList.push_back({reduced, reducedPercent});
            answers.isSetHalfAlpha.push_back(holder->money() < price);
        }
        answers.strList.push_back("不了");
        Tell(EventName::GameEvent::OnNewPlayerTalk, answers);
    }

    void Sell(int i, SaveLogDataManager* log) const {
        const int price = Price(i).price;
        if (holder->money() < price) return;
        SceneObject* item = Utils::ItemTypeCreate(row->Type.at(i), row->ItemId[i], holder->pos());
        if (!item) return;
        ShoppingProtectUtil::Protect(*item, holder->index);
        holder->SetMoney(holder->money() - price);
        if (log) log->Buy(*holder, row->Type[i], price);
    }

    std::vector<std::string> shopConfigArray;
    std::vector<int> shopConfigProbabilityList;
    const ShopConfigRow* row = nullptr;
    bool isOffered = false;
};

class ShopRefershTalk : public BaseTalk {
public:
    void ReadFields(FieldReader& reader) override { ReadNeeded(reader, "PrefebId", PrefebId); }

protected:
    int OnTalk() override {
        RefreshShop(PrefebId);
        return 0;
    }

private:
    std::string PrefebId;  // the shopkeeper's row
};

const Kinds<Task>::Of<ShopTalk> shop;
const Kinds<Task>::Of<ShopRefershTalk> shopRefersh;

}  // namespace
}  // namespace vobrk
