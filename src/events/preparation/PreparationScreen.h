#pragma once

#include "events/core/ui/EventScreen.h"
#include "events/preparation/GiftFlight.h"
#include "events/preparation/TappingHand.h"
#include "events/preparation/field/Field.h"
#include "events/preparation/strip/StepStrip.h"

#include <functional>
#include <memory>

namespace events::preparation {

struct PreparationScreenData {
    EventScreenData Event;
    std::shared_ptr<const FieldLook> Look;
    FieldState State;
    int Level = 0, Levels = 0;  // the next one and all of them. 0: any level of the game may serve
    bool IsBegun = false;       // that level
    bool IsCompleted = false;
    bool IsOver = false;        // completed or not, there is no next level: its button leads to the menu
    bool PointsAtPlay = false;  // nobody has ever tapped it

    std::function<void(engine::Rect& from)> Play;
    std::function<void()> Main;

    std::function<void(std::int32_t lastAwarded)> StepShown;
    std::function<void()> ShowWon;  // all is won and on the field. Asked again after each popup
};

/// The screen of a preparation event: a place that fills step by step, the strip of its steps, and a button
/// for the next level.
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
    void OnUnload() override;

private:
    void ShowWords();
    void ShowPlace(bool arrives);
    void Begin();
    void Arrive();
    void Hurry();
    void Rest();
    void ShowSteps(const std::vector<FieldStep>& steps);
    void AddStep(engine::Sequence& show, const FieldStep& step, bool isLast);
    void OpenGift();
    void SetIsBusy(bool isBusy);
    void ShowStatusBar(bool isOnDark);
    void LeavePlayAlone(float seconds);

    engine::Ref<Field> _field;
    engine::Ref<StepStrip> _strip;
    engine::Ref<engine::CanvasGroup> _sheet;  // under the strip, and goes with it
    engine::Ref<GiftFlight> _gift;
    engine::Ref<engine::Particles> _burst;
    engine::Ref<TappingHand> _hand;
    engine::Ref<engine::Node> _alone;  // where that button stands once the sheet has gone

    PreparationScreenData _data;
    engine::Tween _show;
    engine::RoutineHandle _press;  // cuts short what is shown
    bool _isFirstVisit = false;
    bool _isBusy = false;
};

}  // namespace events::preparation
