#pragma once
#include "game/core/MilliFields.h"

namespace vobrk {

// The size of an area, around its object.
class SizeSerialize : public Component {
public:
    LvVector2 size{1, 1};

protected:
    void ReadFields(FieldReader& reader) override { ReadMilli(reader, "size", size); }
};

}  // namespace vobrk
