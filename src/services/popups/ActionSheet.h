#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Sequence.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/windows/AbstractWindowViewController.h"
#include "ui/windows/SafeAreas.h"

namespace gameplay {
class IGameData;
}

namespace services {

struct ActionSheetData {
    /// On tablets the button that was pressed: the sheet opens above it. Null: the sheet opens as on phones.
    engine::Ref<engine::Node> Anchor;
    ui::Callback Continue = {};
    ui::Callback Restart = {};
    /// Texts and colors of the feature that opens the sheet. None: those of the game.
    std::shared_ptr<const core::FeatureContent> Feature = {};
};

/// The rows of the sheet.
enum class ActionSheetButtonType { Undefined, Cancel, Continue, Restart };

/// A small sheet for a level that was begun, with the buttons to continue, to start over and to cancel. On
/// phones it comes from the lower edge of the screen. Cancel closes it. The other two open the level, and the
/// sheet closes with the screen.
///   windows.Open<ActionSheetWindowController>({play, goOn, startOver}, {.IsPopup = true});
class ActionSheetWindowController final : public ui::AbstractWindowViewController,
                                          public ui::IOpen<ActionSheetData>,
                                          public ui::IShowAnimation,
                                          public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override;
    void Open(ActionSheetData data) override;
    /// Shows or hides a row, also for later openings. Returns false if the sheet has no such row. Call it
    /// before the sheet opens: afterwards it ends a running animation.
    bool SetItemActive(ActionSheetButtonType type, bool isActive);

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

protected:
    void OnInit() override;
    void OnUnsubscribe() override { Dim(false); }
    void OnOrientationChanged(ui::QuellScreenOrientation) override { PlaceAtOnce(); }

private:
    bool IsAtButton() const;
    /// Dims the button that has opened the sheet. Taps on it do nothing meanwhile.
    void Dim(bool isDim);
    /// The place of the sheet, and the place where its movement begins.
    void Place();
    void PlaceAtOnce();
    void Cancel();
    void Choose(ui::Callback ActionSheetData::*choice);

    engine::Ref<engine::CanvasGroup> _veil;  // the area around the sheet; a tap there cancels
    engine::Ref<ui::SafeAreaContent> _room;
    engine::Ref<engine::CanvasGroup> _sheet;  // the sheet, inside `_room`
    engine::Ref<ui::QuellAnimatedButton> _continue, _restart, _cancel;
    engine::Vec2 _tabletHideOffset{0, -10};  // on tablets the sheet comes from there, seen from its place

    ActionSheetData _data;
    engine::Vec2 _rest, _hidden;
    bool _isDim = false;
    engine::Tween _animation;
};

/// Asks whether the player wants to continue a level that was begun, or to start over.
void OfferBegunLevel(const std::shared_ptr<gameplay::IGameData>& game, ActionSheetData sheet);

}  // namespace services
