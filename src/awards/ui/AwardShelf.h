#pragma once

#include "awards/ui/Shelves.h"
#include "engine/layout/LayoutElement.h"
#include "engine/scene/Template.h"
#include "ui/kit/PressableButton.h"

#include <functional>

namespace awards {

/// An award on its shelf, with its name below.
class AwardCell final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Fill(const ShelfAward& award);
    const ShelfAward& Award() const { return _award; }
    ui::PressableButton& Button() const { return *_button; }
    void SetScale(float scale);

    void OnCreate() override;

private:
    void FollowPicture();

    engine::Ref<ui::PressableButton> _button;
    engine::Ref<AwardPicture> _picture;
    engine::Ref<engine::Node> _new, _star, _starToCome, _texts, _bar;
    engine::Ref<core::LocalizedSdfTextField> _title, _line;
    ShelfAward _award;
};

/// A row of awards that share its width. The tab says how many columns there are.
class AwardShelf final : public engine::Component {
public:
    using Needs = engine::With<engine::LayoutElement>;
    void Fields(engine::Visitor& visit);

    void Fill(const ShelfRow& row, int columns, const std::function<void(const ShelfAward&)>& tapped);

    void OnResized() override { Place(); }

private:
    void Place();

    std::shared_ptr<const engine::Template> _cell;
    engine::Ref<engine::Node> _parent;
    engine::Ref<engine::Rect> _board;
    std::vector<engine::Ref<AwardCell>> _cells;
    int _columns = 1;
    bool _hasCrowns = false;
};

}  // namespace awards
