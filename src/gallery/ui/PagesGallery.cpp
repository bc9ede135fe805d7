#include "gallery/ui/PagesGallery.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"

namespace gallery {

// ---- The page with entries

void SoundsPage::OnInit() {
    Cards().Tapped.Add(*this, &SoundsPage::OnTap);
    Cards().Row("sound").SetIsOn(true);
    Cards().Row("language").SetValue("English");
    Cards().Row("messages").SetBadge(2);
}

void SoundsPage::OnTap(const std::string& entry) {
    if (entry == "sound") Cards().Row("music").SetIsInteractable(Cards().Row("sound").IsOn());
    if (entry == "messages") ui::OpenPage<ListsPage>(Manager());
}

// ---- The pages with long lists

void ListsPage::OnBarButton(ui::NavBarButtonType type) {
    if (type != ui::NavBarButtonType::ArrowUp) return ui::PageWindow::OnBarButton(type);
    for (ui::RecyclingList* list : GetNode().AllBelow<ui::RecyclingList>()) {
        list->GoTo(0, ui::RecyclingList::Place::Start, 0.3f);
    }
}

int GalleryRows::KindOf(int row) const {
    return row % 12 == 0 ? 0 : row % 5 == 4 ? 2 : 1;  // 0 is a heading, 1 a short row, 2 a long text
}

void GalleryRows::FillRow(int row, engine::Node& node) {
    const std::string number = engine::Format("{0}", row + 1);
    if (auto* entry = node.Get<ui::EntryRow>()) return entry->SetValue(number);
    node.Below<core::LocalizedSdfTextField>()->SetText(number);
}

void GalleryLists::Fields(engine::Visitor& visit) {
    VISIT(_list, _segments, _pager);
}

void GalleryLists::OnInit(const std::any&) {
    const auto* texts = core::ProjectContext::GetInstance<core::LocalizationController>();
    _segments->Init({{texts->GetValueByKey("settings_sound"_text), ""},
                        {texts->GetValueByKey("settings_music"_text), "2"}},
        [this](int index) {
            _segments->SelectControl(index, true);
            _pager->TurnTo(index);
        });
    _pager->Turned.Add(*this, [this](int page, int) { _segments->SelectControl(page, true); });
    _pager->SetPages(2, [this](int, engine::Node& page) {
        engine::Instantiate(*_list, &page).Get<ui::RecyclingList>()->SetSource(&_rows);
    });
}

}  // namespace gallery
