#pragma once

#include "awards/server/AwardPictures.h"
#include "engine/run/Routine.h"
#include "ui/popups/ToastController.h"

namespace awards {

/// Tells the player once on each visit that pictures are missing, and why.
class AwardsToast final : public engine::Tracked {
public:
    AwardsToast(AwardPictures& pictures, ui::ToastController& toast) : _pictures(pictures), _toast(toast) {}

    /// Only pictures of the tabs that are seen count.
    void Begin(ActiveOptions tab);
    void SetTabs(ActiveOptions tabs) { _tabs = tabs; }
    void End(bool isAnimated);

    /// It shows while its pane stands.
    void Subscribe();
    void Unsubscribe();

private:
    void Follow(std::uint32_t award);
    void Show();

    AwardPictures& _pictures;
    engine::Ref<ui::ToastController> _toast;
    ActiveOptions _tabs = ActiveOptions::None;
    bool _isSubscribed = false, _isWanted = false;
    engine::RoutineHandle _timer;
};

}  // namespace awards
