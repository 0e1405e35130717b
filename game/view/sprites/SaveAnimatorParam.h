#pragma once
#include <map>

#include "engine/world/Component.h"

namespace vobrk {

// Keeps an animator's parameters, which the animator forgets while its object is switched off. It must come
// before the animator in the object's list of parts, so that it is told first. The code is in
// AnimatorParts.cpp.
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
