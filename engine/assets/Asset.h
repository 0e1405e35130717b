#pragma once
#include "engine/base/Object.h"

namespace vobrk {

// What a file of content/ becomes when it is loaded: a text, a template, a picture…
class Asset : public Object {};

}  // namespace vobrk
