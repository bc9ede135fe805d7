#pragma once

#include "core/runtime/Deadline.h"
#include "core/runtime/FeatureScope.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Sequence.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"
#include "ui/windows/SafeAreas.h"

#include <optional>

namespace gameplay {
class IGameData;
}

namespace services {

struct ActionSheetData {
    /// Tablets: the button that was pressed; the sheet stands above it. None: as on phones.
    engine::Ref<engine::Node> Anchor;
    ui::Callback Continue = {};
    ui::Callback Restart = {};
    std::shared_ptr<const core::FeatureContent> Feature = {};  // an event's own colors and words
    std::optional<engine::Date> End = {};                      // it closes then: the level is another one
};

/// A small sheet for a level that was begun: go on, start over, or neither. On phones it rises from the lower
/// edge. Cancel closes it; the other two lead into the level, which takes the sheet along.
///   windows.Open<ActionSheetWindowController>({play, goOn, startOver}, {.IsPopup = true});
class ActionSheetWindowController final : public ui::AbstractWindowViewController,
                                          public ui::IOpen<ActionSheetData>,
                                          public ui::IShowAnimation,
                                          public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override;
    void Open(ActionSheetData data) override;

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override { Dim(false); }
    void AfterHide() override { _end.Stop(); }
    void OnOrientationChanged(ui::QuellScreenOrientation) override;

private:
    bool IsAtButton() const;
    /// The button below it, which does nothing while it is open.
    void Dim(bool isDim);
    /// Where it rests, and from where it comes.
    void Place();
    void Cancel();
    void Choose(ui::Callback ActionSheetData::*choice);

    engine::Ref<engine::CanvasGroup> _veil;  // a tap there cancels
    engine::Ref<ui::SafeAreaContent> _room;
    engine::Ref<engine::CanvasGroup> _sheet;  // in that room
    engine::Ref<ui::QuellAnimatedButton> _continue, _restart, _cancel;

    ActionSheetData _data;
    core::Deadline _end;
    float _restY = 0, _hiddenY = 0;
    bool _isDim = false;
    engine::Tween _animation;
};

/// For a level that was begun: the player goes on with it, or starts over.
void OfferBegunLevel(const std::shared_ptr<gameplay::IGameData>& game, ActionSheetData sheet);

}  // namespace services
