#pragma once

#include "awards/ui/Shelves.h"
#include "engine/base/Event.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/kit/RecyclingList.h"

#include <set>

namespace awards {

class AwardsFacade;

/// A tab with shelves of awards, or with a message if there are none.
class AwardsTab final : public engine::Component, public ui::IRowSource {
public:
    void Fields(engine::Visitor& visit);

    void Show(AwardsFacade& awards, ActiveOptions tab, const std::set<std::uint32_t>& news);
    ActiveOptions Tab() const { return _tab; }
    /// Whether pictures of awards are missing in the part of the tab that the player sees.
    bool LacksPictures() const;
    /// Whether the tab has no shelves because the catalog or the cups are missing.
    bool IsWaiting() const { return _rows.empty() && !_empty->Active(); }
    /// Redraws the tab if it looks different now.
    void Refresh();

    int RowCount() const override { return static_cast<int>(_rows.size()); }
    int KindOf(int row) const override { return Row(row).Year.empty() ? 1 : 0; }
    void FillRow(int row, engine::Node& node) override;

    void OnResized() override { Refresh(); }

private:
    const ShelfRow& Row(int row) const { return _rows[row]; }
    void ShowNote();
    void Retry();
    void Open(const ShelfAward& award) const;

    engine::Ref<ui::RecyclingList> _list;
    int _countInRow = 3, _countInWideRow = 4;  // awards side by side; a tablet may have wide rows
    // Shown instead of the shelves: an invitation, or why there are no awards.
    engine::Ref<engine::Node> _note, _empty, _missing, _loading;
    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    engine::Ref<ui::QuellAnimatedButton> _retry;

    AwardsFacade* _awards = nullptr;
    const std::set<std::uint32_t>* _news = nullptr;
    ActiveOptions _tab = ActiveOptions::None;
    std::vector<ShelfRow> _rows;
    int _columns = 0;
};

}  // namespace awards
