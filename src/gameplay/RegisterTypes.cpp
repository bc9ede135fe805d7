#include "gameplay/RegisterTypes.h"

#include "engine/data/Types.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/levels/LevelDataConfig.h"
#include "gameplay/render/LevelPicture.h"

namespace gameplay {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<ArrowRendererView>("ArrowRendererView");
    types.Add<CameraMoveController>("CameraMoveController");
    types.Add<DotsRenderView>("DotsRenderView");
    types.Add<GameBoard>("GameBoard");
    types.Add<GestureHandler>("GestureHandler");
    types.Add<LevelDataConfig>("LevelDataConfig");
    types.Add<LevelPicture>("LevelPicture");
    types.Add<LineRendererView>("LineRendererView");
}

}  // namespace gameplay
