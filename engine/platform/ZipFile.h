#pragma once
#include <string>

namespace vobrk {

// Packs the files of a folder, but not those of folders in it, as they are now. Both are named as SaveFiles
// names them. There is either a whole archive or none; what can't be done throws and says why.
void SaveZip(const std::string& name, const std::string& folder);

}  // namespace vobrk
