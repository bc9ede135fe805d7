#pragma once

#include "core/container/ProjectContext.h"
#include "tournaments/TournamentsFacade.h"
#include "ui/popups/ContentPopup.h"
#include "ui/windows/IWindowsManager.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace tournaments {

/// The shared part of all popups of the feature: the tournament's colors and texts, the order among canvases,
/// and the reports for analytics.
class PopupFrame {
public:
    /// For analytics: `screen` is the popup's name, and `placement` is the place where it opens; empty: the
    /// screen that is on top now.
    PopupFrame(const TournamentsFacade& tournaments,
        const StandingsState& standings,
        std::string screen,
        std::string_view placement = {});

    ui::ContentPopupData Data(std::string screenId = {}) const;

    /// Opens the popup and reports that it was seen, with its first page if it has several. Null if no window
    /// can open now.
    template <class Popup, class PopupData>
    Popup* Open(PopupData data, int page = 0) const {
        auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
        if (!windows) return nullptr;
        Popup* popup = windows->Open<Popup>(std::move(data), {.IsPopup = true, .Windows = _windows});
        if (popup) ReportSeen(page);
        return popup;
    }

    // ---- For analytics. Pages count from 1; 0 is the whole popup
    void ReportSeen(int page = 0) const;
    void Report(std::string_view action, int page = 0) const;
    /// Reports that the player has turned from one page to another. Here pages count from 0, as in the rest
    /// of the code.
    void ReportTurn(int page, int from) const;
    /// Makes a function that reports the tap on a button.
    ui::Callback Reporting(std::string action) const;

private:
    std::string ScreenOf(int page) const;

    std::string _tournament, _screen;
    std::string _placement;
    std::shared_ptr<const core::FeatureContent> _content;
    std::shared_ptr<const ui::UiSceneSettings> _windows;
    int _sortingOrder;  // below 0: each popup keeps its own
};

/// Puts the tournament's pictures into the nodes "banner", "left" and "right" of a template. Nodes without a
/// picture are hidden.
void PutPictures(const engine::Node& content, const TournamentLook& look);

}  // namespace tournaments
