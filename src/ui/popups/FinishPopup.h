#pragma once

#include "engine/data/Keys.h"
#include "ui/popups/ContentPopup.h"

#include <string>

namespace ui {

struct FinishPopupData {
    ContentPopupData Popup;
    /// Beside a clock: the time is over. None: it was won.
    engine::TextKey OverTextKey = {};
};

/// Says how something ended: won, or over.
class FinishPopup final : public InTurn<FinishPopup, ContentPopup, FinishPopupData> {
protected:
    void Take(FinishPopupData data) override {
        Fill(std::move(data.Popup));
        ShowTime(data.OverTextKey);
    }
};

}  // namespace ui
