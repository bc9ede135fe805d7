#pragma once

#include "engine/assets/Assets.h"
#include "ui/hub/MeWindowController.h"
#include "ui/popups/SlidedPopUpVc.h"
#include "ui/windows/WindowsManager.h"

#include <string>
#include <vector>

namespace gallery {

/// Shows the windows that serve the whole game: the Me hub, whose entries open all others.
///   ./play --open windows_gallery
class WindowsGallery final : public engine::Component, public ui::IMeWindowAppStateSender {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;
    ui::MeWindowElementsSettings GetElementsSettings(ui::MeWindowController&) override { return _elements; }
    void OnTabBarClick(ui::TabBarButtonType type) override;
    void OnClickSound() override;
    void OnBack() override {}

private:
    struct Entry : ui::MeWindowElementSettingsBase {
        std::string Opens;  // the name of the window that this entry opens; may be empty
        std::shared_ptr<const engine::Template> Pane;
        void Fields(engine::Visitor& visit);
    };
    void MakeElements();
    void OpenHub();
    void Open(const std::string& window);

    engine::Ref<ui::WindowsManager> _windows;
    std::vector<Entry> _entries;
    ui::MeWindowElementsSettings _elements;  // the entries above, as the Me hub takes them
    std::shared_ptr<const ui::SlidedPages> _pages;
    std::string _first;  // the entry whose pane is open at first; empty: only the hub is open
};

/// A pane without code of its own.
class GalleryPane final : public ui::AbstractWindowContent {};

class GalleryOnboarding final : public ui::SlidedPopUpVc<ui::PagesSettings> {
public:
    std::string ScreenId() const override { return "gallery_onboarding"; }

protected:
    void RequestButtonSound() override;
    void SendOnBoardingStep(int, int) override {}
};

}  // namespace gallery
