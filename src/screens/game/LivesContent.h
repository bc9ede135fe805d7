#pragma once

#include "engine/draw/Image.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "screens/game/AppearingContent.h"
#include "ui/windows/AbstractWindowContent.h"

#include <cstddef>
#include <vector>

namespace screens {

/// A row of hearts: first the full ones, then the empty ones.
class GameWindowLivesContentView final : public engine::Component, public IGameWindowContentShow {
public:
    void Fields(engine::Visitor& visit);

    std::size_t LivesCount() const { return _livesCount; }
    void SetLivesCount(std::size_t count);
    /// The last full heart shakes and is empty then.
    void AnimateLosingHeart();
    /// A new heart flies from the middle of the screen to the first empty place.
    void AnimateAddingHeart();

    void Prepare() override;
    engine::Tween AnimateAppear() override;

private:
    void ShowHeart(std::size_t place, bool isFull);

    std::vector<engine::Ref<engine::Image>> _active, _inactive;  // a full and an empty heart for each place
    std::size_t _livesCount = 0;
};

class GameWindowLivesContentController final
    : public ui::AbstractWindowContentController<GameWindowLivesContentView> {
public:
    void OnInit(const std::any&) override;

private:
    void Follow() override;
    void AnimateLivesChange();

    gameplay::GameSaveDataManager* _save = nullptr;
};

}  // namespace screens
