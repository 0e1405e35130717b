#pragma once
#include <optional>
#include <string_view>

namespace vobrk {

class SceneObject;

// Points the camera through which the scene is seen. Without one these do nothing.
namespace Utils {

// Without a size the camera sees as much as before. `staticCamera` may come from the scene's data:
// "StaticCamara" lets the camera stay where it is.
void SetCamvoFollow(SceneObject* target, std::optional<float> orthographicSize = {},
                    bool dontForceSetCenter = false, std::string_view staticCamera = "");
SceneObject* CamvoFollowed();  // the camera's target; may be null
void SetCamvoScreen(float screenX = 0.5f,
                    float screenY = 0.5f);  // where the target stands, from the top left
// The camera glides to its next target instead of being there at once.
void SetCamvoFramingDontForceSetCenter(bool dontForceSetCenter);

}  // namespace Utils

}  // namespace vobrk
