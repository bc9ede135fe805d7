#pragma once

#include "ui/windows/AbstractWindowViewController.h"
#include "ui/windows/IWindowsManager.h"

#include <string>
#include <utility>

namespace ui {

class EntryCards;

/// Opens a page. Over a screen it rises from below, on tablets as a panel; over another page it slides in
/// from the side, in the same panel.
template <class Page>
Page* OpenPage(IWindowsManager& windows);
template <TakesData Page>
Page* OpenPage(IWindowsManager& windows, std::type_identity_t<typename Page::OpenData> data);
/// Back to what lies below the page.
void ClosePage(IWindowsManager& windows);
/// Back to the screen below all pages: Done.
void ClosePages(IWindowsManager& windows);

/// A window with a title, a way back, Done, and rows below. Its template begins with kit/page; what to write
/// there stands in docs/new-window.md. Back, Done and the back key work by themselves.
class PageWindow : public AbstractWindowViewController {
protected:
    /// The rows that its template names.
    EntryCards& Cards() const;
    template <class Page, class... Data>
    Page* OpenPage(Data&&... data) {
        return ui::OpenPage<Page>(Manager(), std::forward<Data>(data)...);
    }
};

}  // namespace ui
