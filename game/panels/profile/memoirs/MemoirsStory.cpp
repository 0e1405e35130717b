#include <algorithm>

#include "game/account/TimeTexts.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Skins.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/panels/profile/memoirs/MemoirsPages.h"
#include "game/ui/goods/SkinPicture.h"
#include "game/words/Marks.h"

namespace vobrk {

using Utils::FormatTerm;
using Utils::GetTranslationSafely;

namespace {

template <class Table>
std::string NameIn(const Table& table, const auto& key) {
    const auto* row = table.TryGet(key);
    return row ? row->Translate(row->Name_TxLocalize) : "";
}

}  // namespace

std::string MemoirsHead(const S2C_MemoirsInfoData& data) {
    const UserDataManager& user = User();
    const auto* row = PlayerHeadConfig::Instance->TryGet(data.day != 0 ? data.smallHeadId : user.playerHead);
    return row ? row->SpritePath : "Heads/BloodMage";
}

std::string MemoirsFrame(const S2C_MemoirsInfoData& data) {
    const UserDataManager& user = User();
    const auto* row = PlayerHeadFrameConfig::Instance->TryGet(data.day != 0 ? data.playerHeadFrame
                                                                            : user.playerHeadFrame);
    return row ? row->SpritePath : "Panels/frame";
}

std::string RankSign(int rank) {
    const auto* row = NewHunterConfig::Instance->TryGet(std::max(rank, 1));
    return row && !row->IconBgSprite.empty() ? row->IconBgSprite[0] : "";
}

void MemoirsStory::ShowPage(int page, const S2C_MemoirsInfoData& data) {
    pageNumTxt->text = FormatTerm("第{0}页", page);
    if (page == 1) return ShowFirst(data);
    const std::string character = data.characterID;
    const std::string hero = character.substr(0, character.find('$'));
    const std::string told = character.substr(std::min(hero.size() + 1, character.size()));
    const bool isTold = data.day != 0;
    switch (page) {
        case 2:
            return Show(
                RankSign(isTold ? data.hunterLevel : User().hunterLevel),
                isTold ? FormatTerm("MemoirsTalk18", NameIn(*NewHunterConfig::Instance, data.hunterLevel),
                                    data.unlockAchieveNum, data.achievePecentage)
                       : GetTranslationSafely("MemoirsDefTalk2"));
        case 3:
            return Show("Signs/hero",
                        isTold ? FormatTerm("MemoirsTalk19", data.unlockCharacterNum, data.unlockSkinNum,
                                            data.unlockLegSkinNum, data.unlockSkinPecentage)
                               : GetTranslationSafely("MemoirsDefTalk3"));
        case 4:
            return Show(isTold ? UIUtils::Portrait(hero, data.skinIndex) : UIUtils::Portrait("BloodMage", 0),
                        isTold ? FormatTerm("MemoirsTalk20", NameIn(*SkinConfig::Instance, hero), told,
                                            data.talentNum, data.skinNum)
                               : GetTranslationSafely("MemoirsDefTalk4"));
        case 5: {
            const auto& schools = *NewCardTypeConfig::Instance;
            const auto* school = isTold ? schools.TryGet(data.cardPackageID) : &schools.rowList()[0];
            return Show(school ? school->Sprite : "",
                        isTold ? FormatTerm("MemoirsTalk21", data.totalSummonCardNum, data.orangeCardNum,
                                            data.prupleCardNum, data.orangePecentage, data.purplePecentage,
                                            NameIn(schools, data.cardPackageID))
                               : GetTranslationSafely("MemoirsDefTalk5"));
        }
        case 6: {
            const auto* pet = data.unlockPetNum > 0 ? PetConfig::Instance->TryGet(data.petID) : nullptr;
            return Show(
                pet ? pet->PetSpritePath : "Signs/pet",
                pet ? FormatTerm("MemoirsTalk22", data.unlockPetNum, pet->Translate(pet->Name_TxLocalize),
                                 data.petStarLevel, data.petLevel)
                    : GetTranslationSafely("MemoirsTalk23"));
        }
    }
}

void MemoirsStory::ShowFirst(const S2C_MemoirsInfoData& data) {
    Show(MemoirsFrame(data), "");
    normalHeadImg->SetActive(true);
    normalHeadImg->SetSprite(MemoirsHead(data));
    playerNameTxt->text = WithoutMarks(QuillonNetwork::playerName());
    const std::tm since = UIUtils::ConvertLongToDateTime(data.registerTime);
    contentTxt1->text =
        data.day == 0
            ? GetTranslationSafely("MemoirsDefTalk1")
            : FormatTerm("MemoirsTalk17",
                         FormatTerm("MemoirsTime", since.tm_year + 1900, since.tm_mon + 1, since.tm_mday),
                         data.day);
}

void MemoirsStory::Show(const std::string& picture, const std::string& text) {
    normalHeadImg->SetActive(false);
    playerNameTxt->text = contentTxt1->text = "";
    norFrameImg->SetActive(!picture.empty());
    norFrameImg->SetSprite(picture);
    // Signs are white and can't be seen on the white page.
    norFrameImg->color = picture.starts_with("Signs/") ? Color{0.55f, 0.38f, 0.2f} : Color();
    contentTxt2->text = text;
}

}  // namespace vobrk
