#pragma once

#include "engine/data/Keys.h"
#include "ui/popups/ContentPopup.h"

namespace ui {

struct FinishPopupData {
    ContentPopupData Popup;
    /// The text beside a clock, which says that the time is over. Empty if the player has won.
    engine::TextKey OverTextKey = {};
};

/// Tells the player that an event has ended: it is won, or its time is over.
class FinishPopup final : public InTurn<FinishPopup, ContentPopup, FinishPopupData> {
protected:
    void Take(FinishPopupData data) override {
        Fill(std::move(data.Popup));
        ShowTime(data.OverTextKey);
    }
};

}  // namespace ui
