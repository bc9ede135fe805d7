#include "gameplay/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/levels/LevelDataConfig.h"
#include "gameplay/records/GameSaveData.h"
#include "gameplay/records/ProfileRecords.h"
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

    auto& records = core::KnownRecords();
    records.Add<ArrowData>();
    records.Add<DevProfileData>();
    records.Add<GameProfileData>();
    records.Add<GameSaveData>();
    records.Add<GameTimeData>();
    records.Add<LevelData>();
    records.Add<SystemProfileData>();
    records.Add<UserProfileData>();
}

}  // namespace gameplay
