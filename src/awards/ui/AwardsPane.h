#pragma once

#include "awards/AwardsSettings.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"
#include "engine/tween/Tween.h"
#include "services/features/IAwardsInitializer.h"
#include "ui/kit/Pager.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/popups/ToastController.h"
#include "ui/windows/AbstractWindowContent.h"
#include "ui/windows/PageWindow.h"

#include <memory>
#include <set>
#include <vector>

namespace awards {

class AwardsFacade;

/// The shelves with the player's awards, for the Me hub and for a window of their own. When they open again,
/// they show the same tab as before.
class AwardsPane final : public ui::AbstractWindowContent {
public:
    void Fields(engine::Visitor& visit);

    void OnInit(const std::any&) override;
    void ShowLogic() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void HideLogic() override;
    void OnOrientationChanged() override { FillTabs(true); }

    void OnEnable() override;

    engine::Event<> TabChanged;  // the player looks at another tab now

private:
    void SetUpTabs();
    void Select(int tab);
    void FadeTo(int tab);
    void UpdateBadges();
    /// Asks for the awards that the open tab waits for.
    void AskForMissing();
    /// Shelves stay as they are while the player looks at them. The other tab gets new awards at once, and an
    /// open one that has none yet. `isAnew`: the open one in any case, because it comes into view or has
    /// turned.
    void FillTabs(bool isAnew = false);
    /// A tab that waits for awards says whether there is a network. When there is one again, all that is
    /// missing is asked for.
    engine::Routine FollowNetwork();
    /// Shows a message if pictures are missing on this tab, once in each visit.
    void TellOfMissing();
    ActiveOptions Current() const { return _tabs[_current]; }

    std::shared_ptr<const engine::Template> _tab;
    engine::Ref<ui::SegmentedControls> _segments;
    float _segmentsHeight = 56;  // the room above the shelves, if there is more than one tab
    engine::Ref<ui::Pager> _pager;
    engine::Ref<ui::ToastController> _toast;
    // If there is one, the tabs fade into each other and can't be swiped.
    engine::Ref<engine::CanvasGroup> _fade;

    AwardsFacade* _awards = nullptr;
    std::vector<ActiveOptions> _tabs;
    int _current = 0;
    engine::Tween _fading;
    std::set<std::uint32_t> _news;  // awards that were new in this visit
    bool _takesInput = false, _wasTold = false;
};

class AwardsWindow final : public ui::PageWindow, public ui::IOpen<services::AwardsScreenData> {
public:
    std::string ScreenId() const override { return "awards_screen"; }
    void Open(services::AwardsScreenData data) override;

protected:
    void OnBarButton(ui::NavBarButtonType type) override;

private:
    services::AwardsScreenData _data;
};

}  // namespace awards
