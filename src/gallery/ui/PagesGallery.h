#pragma once

#include "ui/kit/Pager.h"
#include "ui/kit/RecyclingList.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/windows/PageWindow.h"

#include <string>

namespace gallery {

/// The example page in docs/new-window.md, with entries, a switch and a second page.
class SoundsPage final : public ui::PageWindow {
public:
    std::string ScreenId() const override { return "gallery_sounds"; }

protected:
    void OnInit() override;

private:
    void OnTap(const std::string& entry);
};

/// This page has another button in its bar, which scrolls back to the top of the lists.
class ListsPage final : public ui::PageWindow {
public:
    std::string ScreenId() const override { return "gallery_lists"; }

protected:
    void OnBarButton(ui::NavBarButtonType type) override;
};

/// The rows of the example list gallery/long_list, which has three kinds of rows.
class GalleryRows final : public ui::IRowSource {
public:
    explicit GalleryRows(int count) : _count(count) {}
    int RowCount() const override { return _count; }
    int KindOf(int row) const override;
    void FillRow(int row, engine::Node& node) override;

private:
    int _count;
};

/// Two pages side by side, with a long list in each. The player chooses one by its tab or by a swipe.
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
