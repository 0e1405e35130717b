#pragma once
#include "engine/world/Component.h"

namespace vobrk {

class SceneObject;

// Makes its object and all beneath it see-through together, whatever colours they have.
class Opacity : public Component {
public:
    float alpha = 1;
    bool isAlone = false;  // the groups above it don't fade it

protected:
    // alpha, isAlone
    void ReadFields(FieldReader& reader) override;

private:
    bool isFaded = false;

    int UpdateOrder() const override { return 1000; }  // after all that changes it in this frame
    void LateUpdate() override;
};

}  // namespace vobrk
