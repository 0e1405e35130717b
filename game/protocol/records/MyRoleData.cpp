#include "game/protocol/records/MyRoleData.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/config/PropertyAdditionUtil.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Talents.h"

namespace vobrk {

namespace {

std::vector<std::shared_ptr<MyTalentData>> KnownTalents(const std::vector<S2C_TalentData>& talents) {
    std::vector<std::shared_ptr<MyTalentData>> known;
    for (auto& talent : talents) {
        if (auto* row = TalentConfig::Instance->TryGet(talent.talentId)) {
            known.push_back(std::make_shared<MyTalentData>(row, talent.level));
        } else {
            Log::Warning("unknown talent {0}", talent.talentId);
        }
    }
    return known;
}

int TotalLevel(const std::vector<std::shared_ptr<MyTalentData>>& talents) {
    int total = 0;
    for (auto& talent : talents) total += talent->level;
    return total;
}

std::string PropertyKey(const MyRoleData& roleData) {
    std::string level = roleData.roleLevel < 1 ? "" : std::to_string(roleData.roleLevel);
    return roleData.role + level;
}

}  // namespace

MyTalentData::MyTalentData(const TalentConfig::Row* talentRow, int level) : row(talentRow) {
    talentId = talentRow->ID;
    this->level = level;
}

MyTalentPageData::MyTalentPageData(const TalentPageData& data)
    : row(TalentPageConfig::Instance->Get(data.id)),
      myTalentDataList(KnownTalents(data.talentDataArray)),
      isWear(data.isWear) {}

TalentPageData MyTalentPageData::ToTalentPageData() const {
    TalentPageData data;
    data.id = row->ID;
    for (auto& talent : myTalentDataList) data.talentDataArray.push_back(*talent);
    data.isWear = isWear;
    return data;
}

int MyTalentPageData::GetLevel(int talentId) const {
    for (auto& talent : myTalentDataList) {
        if (talent->talentId == talentId) return talent->level;
    }
    return 0;
}

int MyTalentPageData::GetNextLevel(int curLevel, int talentId) const {
    return std::min(curLevel + 1, TalentConfig::Instance->Get(talentId)->Level);
}

int MyTalentPageData::GetTotalLevel() const { return TotalLevel(myTalentDataList); }

MyRoleData::MyRoleData(const S2C_RoleData& data)
    : S2C_RoleData(data),
      myTalentDataList(KnownTalents(data.talentArray)),
      myStrengthenIdList(data.strengthenId.begin(), data.strengthenId.end()) {
    for (auto& page : data.talentPageArray) {
        if (TalentPageConfig::Instance->ContainsKey(page.id)) {
            myTalentPageDataList.push_back(std::make_shared<MyTalentPageData>(page));
        } else {
            Log::Warning("unknown talent page {0}", page.id);
        }
    }
}

std::vector<MyRoleData> MyRoleData::Get(const std::vector<S2C_RoleData>& roleDataArray) {
    return {roleDataArray.begin(), roleDataArray.end()};
}

S2C_RoleData MyRoleData::ToRoleData() const {
    S2C_RoleData data = *this;
    data.talentArray.clear();
    for (auto& talent : myTalentDataList) data.talentArray.push_back(*talent);
    data.talentPageArray.clear();
    for (auto& page : myTalentPageDataList) data.talentPageArray.push_back(page->ToTalentPageData());
    data.strengthenId = myStrengthenIdList;
    return data;
}

void MyRoleData::Encode(StreamBuffer& dout) const { ToRoleData().Encode(dout); }

void MyRoleData::Decode(StreamBuffer& din) {
    S2C_RoleData data;
    data.Decode(din);
    *this = MyRoleData(data);
}

int MyRoleData::talentAddNum() const { return talentLevel - TotalLevel(myTalentDataList); }

int MyRoleData::GetTalentPageCanLevelUpNum(int pageIndex) const {
    const MyTalentPageData& page = *myTalentPageDataList.at(pageIndex);
    return (page.row->Type == 0 ? talentLevel : normalTalentLevel) - page.GetTotalLevel();
}

int MyRoleData::GetCanAddPropertyNum() const {
    const std::vector<int>& pointsOfLevels = BaseSettingConfig::Instance->Get("StrengthenNum")->Value3;
    int points = 0;
    for (int i = 0; i < roleLevel && i < static_cast<int>(pointsOfLevels.size()); i++)
        points += pointsOfLevels[i];
    return points - static_cast<int>(myStrengthenIdList.size());
}

const std::vector<int>* MyRoleData::GetTalentPage() const {
    auto* setting = BaseSettingConfig::Instance->TryGet(role + "TalentPage");
    return setting ? &setting->Value3 : nullptr;
}

const PropertyConfig::Row* MyRoleData::GetPropertyConfig(const MyRoleData& roleData) {
    return PropertyConfig::Instance->TryGet(PropertyKey(roleData));
}

PropertyConfig::Row MyRoleData::GetPropertyRowWithStrengthen() const {
    std::vector<const PropertyAdditionConfig::Row*> additions;
    GetStrengthenAdditionList(additions);
    return PropertyAdditionUtil::CreateNewRow(*PropertyConfig::Instance->Get(PropertyKey(*this)), additions);
}

void MyRoleData::GetStrengthenAdditionList(
    std::vector<const PropertyAdditionConfig::Row*>& additionList) const {
    for (int id : myStrengthenIdList) {
        auto* row = PropertyStrengthenConfig::Instance->TryGet(id);
        if (!row) {
            Log::Warning("unknown property point {0}", id);
            continue;
        }
        for (auto& name : row->PropertyAdditionConfig) {
            additionList.push_back(PropertyAdditionConfig::Instance->Get(name));
        }
    }
}

}  // namespace vobrk
