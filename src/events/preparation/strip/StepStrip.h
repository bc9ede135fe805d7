#pragma once

#include "engine/input/TouchReceiver.h"
#include "events/preparation/strip/StepSlot.h"
#include "ui/kit/RecyclingList.h"

#include <functional>
#include <memory>

namespace events::preparation {

/// All steps of the event side by side, with the present one in the middle.
class StepStrip final : public engine::Component, public ui::IRowSource {
public:
    void Fields(engine::Visitor& visit);

    /// `arrives`: the strip is at the step before, and the present one has an empty ring without a gift.
    void Show(std::shared_ptr<const FieldLook> look, FieldState::Strip strip, bool arrives);
    /// Shows new data of the same steps.
    void Change(FieldState::Strip strip, float seconds);
    /// Fills the ring of the present step, and shows its gift.
    void Arrive(std::function<void()> onDone);

    int Current() const { return _strip.Current; }
    StepSlot* SlotOf(int step) const;
    void SetIsFree(bool isFree) { _touches->SetEnabled(isFree); }

    int RowCount() const override { return static_cast<int>(_strip.Steps.size()); }
    void FillRow(int row, engine::Node& node) override;
    void OnDestroy() override { _list->SetSource(nullptr); }
    void OnResized() override;

private:
    float RoomAtEnds() const;
    void Center();

    engine::Ref<ui::RecyclingList> _list;
    engine::Ref<engine::TouchReceiver> _touches;
    std::shared_ptr<const FieldLook> _look;
    FieldState::Strip _strip;
    bool _arrives = false;  // the ring of the present step stays empty, and without its gift
    engine::Tween _arrival;
};

}  // namespace events::preparation
