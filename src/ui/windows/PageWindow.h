#pragma once

#include "ui/kit/EntryCards.h"
#include "ui/windows/AbstractWindowViewController.h"
#include "ui/windows/PageFrame.h"

#include <type_traits>
#include <utility>

namespace ui {

/// Opens a page whose template begins with kit/page. Over a screen it comes from below, on tablets as a
/// panel. Over another page it comes from the side, in the same panel.
template <class Page>
Page* OpenPage(IWindowsManager& windows) {
    auto* page = windows.GetController<Page>();
    return page ? windows.Open<Page>(PageOptions(windows, *page)) : nullptr;
}
template <TakesData Page>
Page* OpenPage(IWindowsManager& windows, std::type_identity_t<typename Page::OpenData> data) {
    auto* page = windows.GetController<Page>();
    return page ? windows.Open<Page>(std::move(data), PageOptions(windows, *page)) : nullptr;
}

/// The base of all pages. Back, Done and the back key work by themselves. OnInit sets what the entries do:
///   Cards().Tapped.Add(*this, [this](const std::string& id) {
///       if (id == "about") OpenPage<AboutPage>(Manager());
///   });
class PageWindow : public AbstractWindowViewController {
public:
    PageWindow() { _traits.IsStatusBar = true; }
    void OnCreate() override;

protected:
    PageFrame& Frame() const { return *Get<PageFrame>(); }
    /// The cards with the entries in the page's template.
    EntryCards& Cards() const { return *Get<EntryCards>(); }

    /// Called for a tap on a button of the bar: back, Done, or one that the page has added.
    virtual void OnBarButton(NavBarButtonType type);
    void OnEscape() override { OnBarButton(NavBarButtonType::LeftArrowBack); }
};

}  // namespace ui
