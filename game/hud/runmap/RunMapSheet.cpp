#include "game/hud/runmap/RunMapSheet.h"

#include <algorithm>

#include "engine/ui/Animate.h"
#include "game/config/tables/CardRewards.h"
#include "game/core/TextUtils.h"
#include "game/hud/runmap/RunMapPlaces.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

namespace {

struct Kind {
    const char* name;
    const char* icon;
    Color color;
};
Kind KindOf(int kind) {
    switch (kind) {
        case 1:
            return {"城镇关", "bonFire", {1, 0.72f, 0.34f, 1}};
        case 2:
        case 7:
            return {"特派关", "random", {1, 0.87f, 0.5f, 1}};
        case 3:
        case 5:
        case 6:
            return {"精英关", "enemyElite", {0.9f, 0.72f, 1, 1}};
        case 4:
            return {"头领关", "enemyBoss", {1, 0.55f, 0.47f, 1}};
        default:
            return {"战斗关", "enemyCommon", {}};
    }
}

Color ColorOf(RunMapPlaces::Way way) {
    switch (way) {
        case RunMapPlaces::Way::Walked:
            return {0.62f, 0.1f, 0.05f, 1};
        case RunMapPlaces::Way::Next:
            return {1, 0.97f, 0.8f, 1};
        default:
            return {0.42f, 0.27f, 0.12f, 0.5f};
    }
}

}  // namespace

void RunMapSheet::Show(const RunMap& map, const std::vector<std::string>& looks, bool isChoice) {
    for (int i = 0; i < curtain.Count(); i++) curtain[i].SetSprite(looks.at(1));

    const RunMapPlaces places(map, Root()->GetComponent<Widget>()->Size());
    footprint.Fill(places.Steps(), [](Footprint& item, const RunMapPlaces::Step& step, int) {
        auto* widget = item.Root()->GetComponent<Widget>();
        widget->anchoredPosition = step.place;
        widget->color = ColorOf(step.way);
    });

    nodes.clear();
    for (auto& layer : map.Layers()) {
        for (auto& node : layer) nodes.push_back(&node);
    }
    ToolBtn.Fill(nodes, [&](BtnLevel& item, const RunMap::Node* node, int) {
        auto* widget = item.Root()->GetComponent<Widget>();
        widget->anchoredPosition = places.Of(*node);
        const bool isPassedBy = !node->isWalked && node->layer <= map.Here().layer;
        widget->alpha = isPassedBy ? 0.45f : 1;
        item.BtnBg->SetSprite(looks.at(0));
        item.SetClick([this, node] { onClick(*node); });
        item.Show(*node);

        const bool isNext = isChoice && map.IsNext(*node), isHere = node == &map.Here();
        item.farme->SetActive(isNext);
        item.StandStill(false);
        if (isNext) item.Flash();
        item.Arow->SetActive(isHere);
        item.HeadArray->SetActive(isHere);
        if (!isHere) return;
        here = &item;
        item.ShowHeads();
    });
}

void RunMapSheet::Point(const RunMap::Node& node) {
    for (size_t i = 0; i < nodes.size(); i++) {
        if (nodes[i]->layer == node.layer) ToolBtn[static_cast<int>(i)].StandStill(nodes[i] == &node);
    }
}

void RunMapSheet::ShowEmoji(int playerId, const std::string& emoji) {
    for (int i = 0; here && i < here->head.Count(); i++) {
        if (here->head[i].playerId == playerId) here->head[i].emoji->Show(emoji, false);
    }
}

void RunMapSheet::BtnLevel::Show(const RunMap::Node& node) {
    const Kind kind = KindOf(node.kind);
    Name->text = Utils::GetTranslationSafely(kind.name);
    Icon->SetSprite(Text("LongMapEnterNotificaion/bigMapLevelIcons_{0}", kind.icon));
    Icon->color = kind.color;
    const auto* reward = CardRewardRandomConfig::Instance->TryGet(node.FirstReward());
    Sign->SetActive(reward);
    Content->SetActive(reward);
    if (!reward) return;
    Reward->SetSprite(reward->BigMapSprite);
    Content->text = reward->Translate(reward->BigMapRewardName_TxLocalize);
}

void RunMapSheet::BtnLevel::ShowHeads() {
    head.Fill(LockvaneManager::Players(), [](Head& item, const auto& player, int) {
        const auto role = RoomState::Of(RoomCustomDataManager::Instance()->playerRoleDataDic, player->id);
        if (role) HeadIconUtil::SetHeadIcon(*item.headImg, role->role, role->curSkin);
        item.playerId = player->id;
        item.emoji->Hide();
    });
}

void RunMapSheet::BtnLevel::Flash() {
    tween = Tween::Sequence(Root()->GetComponent<Widget>());
    tween->Append(Animate::Scale(*Root(), {1.2f, 1.2f}, 0.5f));
    tween->Append(Animate::Scale(*Root(), {1, 1}, 0.5f));
    tween->SetLoops(-1);
}

void RunMapSheet::BtnLevel::StandStill(bool isPicked) {
    if (tween) tween->Kill();
    tween = nullptr;
    Root()->localScale = isPicked ? Vector2{1.2f, 1.2f} : Vector2{1, 1};
}

}  // namespace vobrk
