#pragma once

#include "ui/kit/Pager.h"
#include "ui/kit/RecyclingList.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/windows/PageWindow.h"

#include <string>

namespace gallery {

/// The example page of docs/new-window.md: entries, a switch among them, and a second page.
class SoundsPage final : public ui::PageWindow {
public:
    std::string ScreenId() const override { return "gallery_sounds"; }

protected:
    void OnInit() override;

private:
    void OnTap(const std::string& entry);
};

/// Pages that show a pane need no code of their own.
class ListsScreen final : public ui::PageWindow {
public:
    std::string ScreenId() const override { return "gallery_lists_screen"; }
};
/// This one has a further button in its bar, which leads back to the top of the lists.
class ListsPage final : public ui::PageWindow {
public:
    std::string ScreenId() const override { return "gallery_lists"; }

protected:
    void OnBarButton(ui::NavBarButtonType type) override;
};

/// Rows of three kinds for gallery/long_list.
class GalleryRows final : public ui::IRowSource {
public:
    explicit GalleryRows(int count) : _count(count) {}
    int RowCount() const override { return _count; }
    int KindOf(int row) const override;
    void FillRow(int row, engine::Node& node) override;

private:
    int _count;
};

/// Two views side by side, chosen by segment or swipe, and a long list in each.
class GalleryLists final : public ui::AbstractWindowContent {
public:
    void Fields(engine::Visitor& visit);

    void OnInit(const std::any&) override;
    void OnSubscribe() override { _segments->Subscribe(); }
    void OnUnsubscribe() override { _segments->Unsubscribe(); }

private:
    std::shared_ptr<const engine::Template> _list;
    engine::Ref<ui::SegmentedControls> _segments;
    engine::Ref<ui::Pager> _pager;
    GalleryRows _rows{10'000};
};

}  // namespace gallery
