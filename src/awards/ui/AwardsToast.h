#pragma once

#include "awards/server/AwardPictures.h"
#include "ui/popups/ToastController.h"

#include <set>

namespace awards {

/// Tells the player once on each visit that pictures are missing, and why.
class AwardsToast final : public engine::Tracked {
public:
    AwardsToast(AwardPictures& pictures, ui::ToastController& toast) : _pictures(pictures), _toast(toast) {}

    /// Only pictures of the tab that is seen count.
    void Begin(ActiveOptions tab);
    void SetTab(ActiveOptions tab);
    void End(bool isAnimated);

    /// It shows while its pane stands.
    void Subscribe();
    void Unsubscribe();

private:
    void Follow(std::uint32_t award);
    void TryShow();
    void Show();

    AwardPictures& _pictures;
    engine::Ref<ui::ToastController> _toast;
    ActiveOptions _tab = ActiveOptions::None;
    std::set<ActiveOptions> _failed;  // tabs where something is missing
    bool _isSubscribed = false, _wasShown = false;
};

}  // namespace awards
