#pragma once

#include "events/core/ui/EventScreen.h"
#include "events/preparation/GiftFlight.h"
#include "events/preparation/TappingHand.h"
#include "events/preparation/field/Field.h"
#include "events/preparation/strip/StepStrip.h"

#include <functional>
#include <memory>
#include <optional>

namespace events::preparation {

struct PreparationScreenData {
    EventScreenData Event;
    std::shared_ptr<const FieldLook> Look;
    FieldState State;
    int Level = 0, Levels = 0;  // the next level, and the number of all. 0: levels of the game count
    bool IsCompleted = false;   // all is won, so the button opens the menu
    bool PointsAtPlay = false;  // the player has never tapped the button, so a hand points at it
    std::optional<int> SortingOrder = {};  // replaces the screen's drawing order among all windows

    std::function<void(engine::Rect& button)> Play;
    std::function<void()> Main;

    std::function<void(std::int32_t lastAwarded)> StepShown;
    // Shows that the event is won. Called when the field has shown the last step, and again after each popup.
    std::function<void()> ShowWon;
};

/// The screen of a preparation event: a place that fills with things, the strip of steps, and a button for
/// the next level.
class PreparationScreen final : public EventScreen, public ui::IOpen<PreparationScreenData> {
public:
    PreparationScreen() : EventScreen("um_ev_preparation_click") {}
    void Fields(engine::Visitor& visit);

    std::string ScreenId() const override { return "ge_screen"; }
    void Open(PreparationScreenData data) override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnHide(bool playAnimation, ui::Callback onComplete) override;

private:
    void ShowWords();
    void Begin();
    void Arrive();
    void Rest();
    void ShowSteps(const std::vector<FieldStep>& steps);
    void AddStep(engine::Sequence& show, const FieldStep& step, bool isLast);
    void OpenGift();
    void SetIsBusy(bool isBusy);
    void ShowStatusBar(bool isOnDark);
    void LeavePlayAlone(float seconds);

    engine::Ref<Field> _field;
    engine::Ref<StepStrip> _strip;
    engine::Ref<engine::CanvasGroup> _sheet;  // the background of the strip of steps; both disappear together
    engine::Ref<GiftFlight> _gift;
    engine::Ref<engine::Particles> _burst;
    engine::Ref<TappingHand> _hand;
    engine::Ref<engine::Node> _alone;  // the place of the Play button when the strip of steps has disappeared

    PreparationScreenData _data;
    engine::Tween _show;
    bool _isFirstVisit = false;
    bool _isBusy = false;
};

}  // namespace events::preparation
