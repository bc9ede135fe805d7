#include "services/popups/ActionSheet.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/ScreenUtils.h"
#include "engine/layout/LayoutPass.h"
#include "engine/tween/Targets.h"
#include "services/Constants.h"
#include "services/modes/IGameModeController.h"
#include "ui/kit/Curves.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/InputLocker.h"

#include <algorithm>
#include <map>
#include <utility>

namespace services {

namespace {

constexpr float SlideTime = 0.3f;
// Distances of the sheet, in units.
constexpr float FromEdge = 4;
constexpr float AboveButton = 8;

}  // namespace

void ActionSheetWindowController::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_veil, _room, _sheet, _continue, _restart, _cancel, _tabletHideOffset);
}

std::string ActionSheetWindowController::ScreenId() const {
    return std::string(Constants::ScreenId::SelectDifficulty);
}

void ActionSheetWindowController::Open(ActionSheetData data) {
    _data = std::move(data);
    GetNode().GetOrAdd<core::FeatureScope>().Use(_data.Feature);
}

void ActionSheetWindowController::OnInit() {
    _veil->GetNode().Get<engine::Button>()->OnClick.Add(*this, &ActionSheetWindowController::Cancel);
    _cancel->OnClick.Add(*this, &ActionSheetWindowController::Cancel);
    _continue->OnClick.Add(*this, [this] { Choose(&ActionSheetData::Continue); });
    _restart->OnClick.Add(*this, [this] { Choose(&ActionSheetData::Restart); });
}

void ActionSheetWindowController::Cancel() {
    ui::Playback().PlaySound(ui::SoundType::button_click);
    Manager().Back();
}

void ActionSheetWindowController::Choose(ui::Callback ActionSheetData::*choice) {
    Dim(false);  // the chosen action may dim the button again while the player waits
    ui::LockedClick(*this, Constants::ScreenId::SelectDifficulty, [action = _data.*choice] {
        if (action) action();
    });
}

bool ActionSheetWindowController::SetItemActive(ActionSheetButtonType type, bool isActive) {
    const std::map<ActionSheetButtonType, ui::QuellAnimatedButton*> rows{
        {ActionSheetButtonType::Cancel, _cancel.Get()},
        {ActionSheetButtonType::Continue, _continue.Get()},
        {ActionSheetButtonType::Restart, _restart.Get()}};
    const auto row = rows.find(type);
    if (row == rows.end()) return false;
    engine::Node& node = row->second->GetNode();
    if (node.Active() == isActive) return true;
    node.SetActive(isActive);
    if (IsShown()) PlaceAtOnce();
    return true;
}

// ---- The place of the sheet

bool ActionSheetWindowController::IsAtButton() const {
    return core::ScreenUtils::IsTablet() && _data.Anchor;
}

void ActionSheetWindowController::Dim(bool isDim) {
    if (std::exchange(_isDim, isDim) == isDim || !IsAtButton()) return;
    if (auto* button = _data.Anchor->Get<ui::QuellAnimatedButton>()) button->SetInteractable(!isDim);
}

void ActionSheetWindowController::Place() {
    engine::Rect& sheet = engine::RectOf(_sheet->GetNode());
    // The sheet is as wide as its button, so that nothing of what it covers is seen beside it.
    if (IsAtButton()) sheet.SetWidth(engine::RectOf(*_data.Anchor).Width());
    engine::LayOutNow(sheet);
    _room->Apply();
    const engine::Rect& room = engine::RectOf(_room->GetNode());
    _rest = {0, FromEdge};
    // The space at the lower edge of the screen that the device uses itself.
    const float belowRoom = room.OffsetMin().Y;
    _hidden = {0, -sheet.Height() - belowRoom};
    if (!IsAtButton()) return;

    // The sheet is centered above the button, but stays on the screen.
    const engine::Rect& button = engine::RectOf(*_data.Anchor);
    const engine::Vec2 top{button.Box().Center().X, button.Box().Max().Y};
    const engine::Vec2 point = room.GetNode().ToLocal(button.GetNode().ToWorld(top));
    const float mostX = std::max(0.0f, (room.Width() - sheet.Width()) / 2 - FromEdge);
    const float mostY = std::max(FromEdge, room.Height() - sheet.Height() - FromEdge);
    _rest = {std::clamp(point.X - room.Box().Center().X, -mostX, mostX),
        std::clamp(point.Y - room.Box().Min().Y + AboveButton, FromEdge, mostY)};
    _hidden = _rest + _tabletHideOffset;
}

void ActionSheetWindowController::PlaceAtOnce() {
    engine::Kill(_animation, engine::Finish::Complete);
    Place();
    engine::RectOf(_sheet->GetNode()).Pos = _rest;
}

// ---- Showing and hiding the sheet

void ActionSheetWindowController::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    engine::Kill(_animation);
    showLogic();
    Place();
    Dim(true);
    const bool isAtButton = IsAtButton();
    _veil->Alpha = isAtButton ? 0 : 1;
    _sheet->Alpha = 1;
    const engine::Curve curve = isAtButton ? engine::Curve(ui::Pop) : engine::Curve(ui::DefaultCurve);
    _animation =
        engine::Sequence(*this)
            .Append(
                engine::Move(engine::RectOf(_sheet->GetNode()), _rest, SlideTime).From(_hidden).Ease(curve))
            .Join(engine::Fade(isAtButton ? *_sheet : *_veil, 1, SlideTime).From(0).Ease(curve))
            .Unscaled()
            .OnComplete(std::move(onComplete));
}

void ActionSheetWindowController::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    engine::Kill(_animation);
    _animation =
        engine::Sequence(*this)
            .Append(
                engine::Move(engine::RectOf(_sheet->GetNode()), _hidden, SlideTime).Ease(ui::DefaultCurve))
            .Join(engine::Fade(IsAtButton() ? *_sheet : *_veil, 0, SlideTime).Ease(ui::DefaultCurve))
            .Unscaled()
            .OnComplete([hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                hideLogic();
                if (onComplete) onComplete();
            });
}

void OfferBegunLevel(const std::shared_ptr<gameplay::IGameData>& game, ActionSheetData sheet) {
    const auto start = [game](bool isAnew) { return [=] { (void)Modes().RequestGameStart(game, isAnew); }; };
    sheet.Continue = start(false);
    sheet.Restart = start(true);
    core::ProjectContext::GetInstance<ui::IWindowsManager>()->Open<ActionSheetWindowController>(
        std::move(sheet), {.IsPopup = true});
}

}  // namespace services
