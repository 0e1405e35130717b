#pragma once
#include <string>

namespace vobrk::DeviceInfo {

std::string GetDeviceID();       // made up at the game's first start; tells nothing of the device
std::string GetClientVersion();  // from the global data
std::string Name();
int Type();  // 0 iPhone, 1 Android, 2 another one

}  // namespace vobrk::DeviceInfo
