#include "game/panels/relics/RelicPopups.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/RelicMessages.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<RelicCompose> compose;
const Kinds<Component>::Of<RelicPiecesChoose> choose;

}  // namespace

// --- Making materials

void RelicCompose::Awake() {
    BaseSubPanel::Awake();
    amount->onChange = [this] { UpdateComposeMaterialGroup(); };
    combineBtn->SetClick([this] {
        const int num = amount->Value();
        if (composing || num < 1 || num > MostThatCanBeMade()) return;
        LogManager::LogEventToServer(30034, {"0", std::to_string(composeMaterialId), std::to_string(num),
                                             std::to_string(composeMaterialId), std::to_string(num)});
        C2S_RelicsSynthesis request;
        request.materialID = {composeMaterialId};
        request.materialNum = {num};
        composing.Ask<S2C_OpenBox>(request);
    });
}

int RelicCompose::MostThatCanBeMade() const {
    int most = INT32_MAX;
    for (const RelicPrices::Cost& one : RelicPrices::IngredientsOf(composeMaterialId, 1))
        most = std::min(most, one.num > 0 ? Utils::GetMoneyNum(one.material) / one.num : 0);
    constexpr int atOnce = 999;
    return std::min(most, atOnce);
}

void RelicCompose::ShowFor(int material, int missing) {
    composeMaterialId = material;
    const int most = MostThatCanBeMade();
    Show();
    amount->Set(std::min(1, most), most, std::clamp(missing, std::min(1, most), most));
    UpdateComposeMaterialGroup();
}

// If nothing can be crafted, shows the ingredients for one.
void RelicCompose::UpdateComposeMaterialGroup() {
    const int num = amount->Value();
    const RelicPrices::Costs costs = RelicPrices::IngredientsOf(composeMaterialId, std::max(1, num));
    for (int i = 0; i < materialItem.Count(); i++) {
        const bool isUsed = i < std::ssize(costs);
        materialItem[i].SetActive(isUsed);
        if (!isUsed) continue;
        const RelicPrices::Cost& cost = costs[static_cast<size_t>(i)];
        const int have = Utils::GetMoneyNum(cost.material);
        materialItem[i].Show(cost.material, have, cost.num,
                             have < cost.num ? RelicMaterial::Short : RelicMaterial::Enough);
        const bool canBeMade = RelicPrices::RecipeOf(cost.material);
        materialItem[i].goodsItem->SetClick([this, canBeMade, material = cost.material] {
            if (canBeMade) ShowFor(material, 1);
        });
    }
    combineMaterialItem->goodsItem->InitGoodsItem({composeMaterialId});
    combineMaterialItem->goodsItem->numTxt->SetActive(false);
    combineMaterialItem->numText->text = std::to_string(num);
    combineBtn->alpha = num > 0 ? 1 : 0.5f;
}

// --- Pieces for an awakening

void RelicPiecesChoose::Awake() {
    BaseSubPanel::Awake();
    chooseBtn->SetClick([this] {
        RelicPrices::Costs chosen;
        for (int i = 0; i < piecesChooseItem.Count(); i++) {
            PiecesChooseGroupItem& item = piecesChooseItem[i];
            if (item.amount->Value() > 0) chosen.push_back({item.pieceId, item.amount->Value()});
        }
        Hide();
        if (onChoose) onChoose(chosen);
    });
}

void RelicPiecesChoose::ShowFor(const RelicPrices::Costs& pieces, int needed) {
    maxPiecesChooseNum = needed;
    Show();
    NonPiecesTips->SetActive(pieces.empty());
    piecesChooseItem.Fill(pieces, [this](PiecesChooseGroupItem& item, const RelicPrices::Cost& piece, int) {
        item.pieceId = piece.material;
        item.goodsItem->InitGoodsItem({piece.material});
        item.goodsItem->numTxt->SetActive(false);
        const auto goods = UIUtils::FindGoods(piece.material, "");
        item.nameText->text = goods ? goods->name : "";
        RelicAmount& amount = *item.amount;
        amount.allow = nullptr;
        amount.onChange = nullptr;
        amount.Set(0, piece.num, 0);
        amount.allow = [this, &amount](int wanted) {
            return std::min(wanted, amount.Value() + maxPiecesChooseNum - Chosen());
        };
        amount.onChange = [this] { ShowChosen(); };
    });
    ShowChosen();
}

int RelicPiecesChoose::Chosen() {
    int chosen = 0;
    for (int i = 0; i < piecesChooseItem.Count(); i++) chosen += piecesChooseItem[i].amount->Value();
    return chosen;
}

void RelicPiecesChoose::ShowChosen() { chosenText->text = Text("{0}/{1}", Chosen(), maxPiecesChooseNum); }

}  // namespace vobrk
