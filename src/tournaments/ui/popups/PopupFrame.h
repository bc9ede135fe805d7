#pragma once

#include "core/container/ProjectContext.h"
#include "tournaments/TournamentsFacade.h"
#include "ui/popups/ContentPopup.h"
#include "ui/windows/IWindowsManager.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace tournaments {

/// What all popups of the feature have in common: the tournament's own colors and texts, their place among
/// canvases, and what the log wants to know.
class PopupFrame {
public:
    /// For the log: what it is called, and where it lies; none: on the screen that is on top now.
    PopupFrame(const TournamentsFacade& tournaments,
        const StandingsState& standings,
        std::string screen,
        std::string_view placement = {});

    ui::ContentPopupData Data(std::string screenId = {}) const;

    /// Opens it and reports it as seen, as its first page if it has several. None when there is no place for
    /// windows now.
    template <class Popup, class PopupData>
    Popup* Open(PopupData data, int page = 0) const {
        auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
        if (!windows) return nullptr;
        Popup* popup = windows->Open<Popup>(std::move(data), {.IsPopup = true, .Windows = _windows});
        if (popup) ReportSeen(page);
        return popup;
    }

    // ---- For the log. Pages count from 1; 0: the popup as a whole
    void ReportSeen(int page = 0) const;
    void Report(std::string_view action, int page = 0) const;
    /// These two count from 0, as pages do in code.
    void ReportTurn(int page, int from) const;
    /// For a button's tap.
    ui::Callback Reporting(std::string action) const;

private:
    std::string ScreenOf(int page) const;

    std::string _tournament, _screen;
    std::string _placement;
    std::shared_ptr<const core::FeatureContent> _content;
    std::shared_ptr<const ui::UiSceneSettings> _windows;
    std::optional<int> _sortingOrder;
};

/// Puts the tournament's pictures into the nodes "banner", "left" and "right" of a template. Without a
/// picture they are off.
void PutPictures(const engine::Node& content, const TournamentLook& look);

}  // namespace tournaments
