#include "game/panels/profile/card/CheckCharacterNotification.h"

#include "engine/base/Utf8.h"
#include "engine/world/World.h"
#include "game/account/UserDataManager.h"
#include "game/config/PlainLooks.h"
#include "game/config/tables/Effects.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/Skins.h"
#include "game/core/ParceloManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PlayAnimator.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/HeadIconUtil.h"
#include "game/ui/goods/SkinPicture.h"
#include "game/words/Marks.h"

namespace vobrk {

namespace {

const auto registered = PanelClass<CheckCharacterNotification>().Sample("");

std::string Or(const std::string& id, const char* everybodys) { return id.empty() ? everybodys : id; }

int LengthWithoutMarks(const std::string& text) {
    std::string plain;
    bool isMark = false;
    for (char letter : text) {
        if (letter == '<') isMark = true;
        if (!isMark) plain += letter;
        if (letter == '>') isMark = false;
    }
    return Utf16Length(plain);
}

// Only the rarest trails are shown.
const PlayerTrailEffectConfigRow* PicturedTrail(const std::string& id) {
    constexpr int best = 3;
    const auto* row = PlayerTrailEffectConfig::Instance->TryGet(id);
    return row && row->Rarity == best ? row : nullptr;
}

}  // namespace

void CheckCharacterNotification::Awake() {
    BaseUIPanel::Awake();
    enum Page { Heads, Titles = 3 };
    auto leadsTo = [this](Button& button, const std::function<void()>& open) {
        button.SetClick([this, open] {
            if (isLocalPlayer) open();
        });
    };
    leadsTo(*ttileBtn, [] { UIPanelManager::ShowPanel("NewHeadIconInfoNotification", int{Titles}); });
    leadsTo(*headFrameBtn, [] { UIPanelManager::ShowPanel("NewHeadIconInfoNotification", int{Heads}); });
    leadsTo(*nameBtn, [] { UIPanelManager::ShowPanel("NewRenameNotification"); });
    btnClose->SetClick([this] { Hide(); });
    characterPlace = characterImage->anchoredPosition;

    OnReply<S2C_CheckCharacterInfo>([this](const S2C_CheckCharacterInfo& card) {
        if (card.rtCode == ApiMessage::Success && card.uid == shownUser) Fill(card);
    });
    auto follow = [this]<class Reply>(void (*show)(CheckCharacterNotification&, const Reply&)) {
        OnReply<Reply>([this, show](const Reply& reply) {
            if (isLocalPlayer && reply.rtCode == ApiMessage::Success) show(*this, reply);
        });
    };
    follow(+[](CheckCharacterNotification& page, const S2C_ChangePlayerHead& reply) {
        page.ShowHead(reply.newHead);
    });
    follow(+[](CheckCharacterNotification& page, const S2C_ChangePlayerHeadFrame& reply) {
        page.ShowHeadFrame(reply.newHeadFrame);
        page.ShowName(reply.newHeadFrame, QuillonNetwork::playerName());
    });
    follow(+[](CheckCharacterNotification& page, const S2C_ChangeName& reply) {
        page.ShowName("", reply.nickname);
    });
    follow(+[](CheckCharacterNotification& page, const S2C_ChangePlayerTitle& reply) {
        page.ShowTitle(reply.newTitle);
    });
}

void CheckCharacterNotification::ShowWithParams(std::string userId) {
    BaseUIPanel::Show();
    const std::string& self = QuillonNetwork::player().UserId;
    if (userId.empty()) userId = self;
    isLocalPlayer = userId == self;
    nameBtn->SetActive(isLocalPlayer);
    changeHint->SetActive(isLocalPlayer);
    // Until the answer comes, the page still has the last player's data. It must not be taken for another
    // player's.
    if (std::exchange(shownUser, userId) != userId) content->SetActive(false);
    Ask();
}

void CheckCharacterNotification::Ask() {
    C2S_CheckCharacterInfo request;
    request.uid = shownUser;
    NetSystemManager::SendMessage(request);
}

void CheckCharacterNotification::OnHide() {
    if (effectObj) World::Destroy(effectObj.Get());
    effectObj = nullptr;
}

void CheckCharacterNotification::Fill(const S2C_CheckCharacterInfo& card) {
    content->SetActive(true);
    if (const auto* rank = NewHunterConfig::Instance->TryGet(std::max(card.characterHunterLevel, 1))) {
        levelText->text = rank->Translate(rank->Name_TxLocalize);
        if (!rank->IconBgSprite.empty()) levelIconImage->SetSprite(rank->IconBgSprite[0]);
    }
    ShowHead(card.characterHead);
    ShowHeadFrame(card.characterHeadFrame);
    ShowTitle(card.characterTitle);
    ShowName(Or(card.characterHeadFrame, PlainLooks::frame), card.roomNickName);
    relicsScore->text = std::to_string(card.characterRelicsScore);
    cardLevel->text = std::to_string(card.characterCardLevel);
    relicsSet3StarsNum->text = std::to_string(card.characterRelicsSet3StarsNum);
    petSigilNum->text = std::to_string(card.characterPetSigilNum);
    playerEffectNum->text = std::to_string(card.characterPlayerEffectNum);
    relicsSetNum->text = std::to_string(card.characterRelicsSetNum);
    relicsSetAwakeNum->text = std::to_string(card.characterRelicsSetAwakeNum);
    skinNum->text = std::to_string(card.characterSkinNum);
    trailEffectNum->text = std::to_string(card.characterTrailEffectNum);
    ShowCharacter(card);
    ShowPet(card.characterPetID);
    ShowTrail(card.characterTrailEffect);
    ShowRelics(card.characterRelicsSetID, card.characterRelicsSetStar);
}

// --- Face, name and title

void CheckCharacterNotification::ShowHead(const std::string& head) {
    const auto* row = PlayerHeadConfig::Instance->TryGet(Or(head, PlainLooks::head));
    headImage->SetActive(row);
    if (row) headImage->SetSprite(row->SpritePath);
}

void CheckCharacterNotification::ShowHeadFrame(const std::string& frame) {
    UIUtils::SetPlayerHeadFrameNew(*headFrameImage, Or(frame, PlainLooks::frame));
}

void CheckCharacterNotification::ShowName(const std::string& frame, const std::string& name) {
    constexpr int longestInMiddle = 8;
    constexpr float size = 32, sizeOfLong = 22;
    nameText->text = UserDataManager::SpecialAppearance_NickName(frame, WithoutMarks(name));
    const bool isLong = LengthWithoutMarks(nameText->text) > longestInMiddle;
    nameText->style.size = isLong ? sizeOfLong : size;
    nameText->style.align = isLong ? TextAlign::Left : TextAlign::Center;
    nameText->textAnchor = isLong ? Vector2{0, 1} : Vector2{0.5f, 0.5f};
}

void CheckCharacterNotification::ShowTitle(const std::string& title) {
    const auto* row = PlayerTitleConfig::Instance->TryGet(Or(title, PlainLooks::title));
    ttileBtn->SetActive(row);
    if (row) vobrk::ShowTitle(*ttileImage, *titleTMP, *flowLight, *row);
}

// --- Hero, pet and trail

void CheckCharacterNotification::ShowCharacter(const S2C_CheckCharacterInfo& card) {
    std::string hero = card.characterName;
    int skin = std::atoi(std::string(card.characterSkin).c_str());
    if (isLocalPlayer) {
        hero = std::string(User().userChooseHero);
        const auto* role = UserDataManager::Instance()->GetRole(hero);
        skin = role ? role->curSkin : 0;
    }
    characterImage->SetSprite(UIUtils::Portrait(hero, skin));
    const auto* row = SkinConfig::Instance->TryGet(skin > 0 ? hero + std::to_string(skin) : hero);
    characterImage->anchoredPosition =
        row ? characterPlace + Vector2{row->UIHorizon, row->UIHeight} : characterPlace;
}

void CheckCharacterNotification::ShowPet(const std::string& pet) {
    const auto* row = PetConfig::Instance->TryGet(pet);
    petsImage->SetActive(row);
    if (!row) return;
    petsImage->SetSprite(row->PetSpritePath);
    PlayAnimator(*petsImage, row->AnimatorPath);
}

void CheckCharacterNotification::ShowTrail(const std::string& trail) {
    constexpr float above = 66;  // space for the trail below the hero's feet
    const auto* row = PicturedTrail(trail);
    trailImage->SetActive(row);
    if (!row) return;
    characterImage->anchoredPosition.y += above;
    trailImage->SetSprite(row->TrailSpritePath);
    trailImage->SetNativeSize();
    PlayAnimator(*trailImage, row->AnimatorPath);
}

void CheckCharacterNotification::ShowRelics(const std::string& set, int star) {
    const auto* row = RelicsSetConfig::Instance->TryGet(set);
    const bool hasEffect = star >= 0 && row && !row->RelicsParticleSystem.empty();
    relicsEffect->SetActive(hasEffect);
    if (!hasEffect || effectObj) return;
    const int grade = star >= 6 ? 3 : star >= 3 ? 2 : 1;
    effectObj = ParceloManager::Instance()->LoadAndInstantiateSync(
        Text("^^{0}{1}.prefab", row->RelicsParticleSystem, grade), UnloadChoice::UnloadWhenSceneChange,
        relicsEffect.Object());
}

}  // namespace vobrk
