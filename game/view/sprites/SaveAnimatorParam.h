#pragma once
#include <map>

#include "engine/world/Component.h"

namespace vobrk {

// Keeps an animator's parameters, which it forgets while its object is off. Stands before the animator, so
// that it hears of that first.
// In AnimatorParts.cpp.
class SaveAnimatorParam : public Component {
public:
    void SaveParam();  // all of them as they are now
    void SaveParam(int id, float value) { saveParamDic[id] = value; }

protected:
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    std::map<int, float> saveParamDic;
    bool autoSaveWhenDisable = false;
};

}  // namespace vobrk
