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
    engine::Types()
        .Add<ArrowRendererView,
            CameraMoveController,
            DotsRenderView,
            GameBoard,
            GestureHandler,
            LevelDataConfig,
            LevelPicture,
            LineRendererView>();

    core::KnownRecords()
        .Add<ArrowData,
            DevProfileData,
            GameProfileData,
            GameSaveData,
            GameTimeData,
            LevelData,
            SystemProfileData,
            UserProfileData>();
}

}  // namespace gameplay
