#include "services/features/NewsBadge.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/ScreenUtils.h"
#include "engine/assets/Assets.h"
#include "engine/layout/LayoutElement.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Template.h"
#include "services/features/NewsCounts.h"
#include "ui/kit/NavBarController.h"
#include "ui/kit/TabBarController.h"

#include <algorithm>

namespace services {

void NewsBadge::Fields(engine::Visitor& visit) {
    VISIT(_entry, _dot, _pill, _number);
}

void NewsBadge::AddTo(ui::TabBarController& tabs) {
    for (ui::TabBarButton* tab : tabs.GetNode().AllBelow<ui::TabBarButton>()) {
        if (tab->Type() != ui::TabBarButtonType::Me || tab->GetNode().Below<NewsBadge>()) continue;
        auto& badge =
            *engine::Instantiate(*engine::Assets().Get<engine::Template>("kit/news_badge"), &tab->GetNode())
                 .Get<NewsBadge>();
        badge._isBesideName = core::ScreenUtils::IsTablet();
        badge.Update();
    }
}

void NewsBadge::AddTo(ui::NavBarController& bar) {
    constexpr struct {
        ui::NavBarButtonType Button;
        const char* Entry;
    } badges[] = {{ui::NavBarButtonType::Settings, "support"}, {ui::NavBarButtonType::TrophyRoom, "awards"}};
    for (const auto& [button, entry] : badges) {
        engine::Node* place = bar.GetNode().Find("right/" + std::string(engine::NameOf(button)));
        if (!place) continue;
        auto& badge = *engine::Instantiate(*engine::Assets().Get<engine::Template>("kit/news_badge"), place)
                           .Get<NewsBadge>();
        // The icons of these two buttons, a gear and a trophy, are less tall than those of tabs.
        engine::RectOf(badge.GetNode()).Pos = {11, -12};
        badge._entry = entry;
        badge.Update();
    }
}

void NewsBadge::OnEnable() {
    auto* news = core::ProjectContext::GetInstance<NewsCounts>();
    if (!news) return;
    news->Changed.Add(*this, &NewsBadge::Update);
    Update();
}

void NewsBadge::OnDisable() {
    if (auto* news = core::ProjectContext::TryGetInstance<NewsCounts>()) news->Changed.RemoveAll(*this);
}

void NewsBadge::Update() {
    constexpr int largest = 99;
    // The badge's smallest width, and the space beside its number, in units.
    constexpr float least = 19, padding = 5;
    const auto* news = core::ProjectContext::GetInstance<NewsCounts>();
    if (!news) return;
    const int count = _entry.empty() ? news->Sum() : news->Of(_entry);
    const bool isNumber = count > 0 && count <= largest;
    _dot->SetActive(count != 0 && !isNumber);
    _pill->SetActive(isNumber);
    Get<engine::LayoutElement>()->Ignore = !_isBesideName || count == 0;
    if (!isNumber) return;
    _number->SetText(std::to_string(count));
    const float width = _number->Get<engine::Label>()->PreferredWidth() + 2 * padding;
    engine::RectOf(*_pill).SetWidth(std::max(least, width));
}

}  // namespace services
