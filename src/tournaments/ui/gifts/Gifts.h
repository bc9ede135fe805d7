#pragma once

#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "tournaments/ui/gifts/GiftBox.h"
#include "tournaments/ui/gifts/GiftBubble.h"

#include <memory>
#include <vector>

namespace tournaments {

/// All gifts of a board, on a node above its rows. It lets them fly in, and has the one bubble that shows
/// what is in a gift.
class Gifts final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { visit("bubble", _template); }

    // ---- The gifts arrive
    /// Hides all gifts until they fly in or are revealed.
    void Hide() { SetAreHidden(true); }
    bool AreHidden() const { return _areHidden; }
    /// From this picture, one gift flies to each visible row that wins it.
    void FlyFrom(const engine::Node& picture);
    /// Shows all gifts without a flight. Gifts that are flying already go on.
    void Reveal();

    // ---- The bubble
    /// Any touch closes the bubble, and also does what it does otherwise.
    void Open(GiftBox& gift);
    /// Whether the present tap has closed the bubble: some buttons then do nothing else.
    bool TookTap() const { return _closedByTap != nullptr; }

    void OnFrame(float) override;
    void OnLate(float) override;
    double RestsFor() const override;  // without a touch, the gifts need no updates

private:
    void SetAreHidden(bool areHidden);
    std::vector<GiftBox*> Seen() const;
    void Close();
    engine::Vec2 PlaceOf(const GiftBox& gift) const;

    std::shared_ptr<const engine::Template> _template;
    engine::Ref<GiftBubble> _bubble;  // exists after its first use
    engine::Ref<GiftBox> _open;
    engine::Vec2 _place;  // the place where the bubble was opened
    engine::Ref<GiftBox> _closedByTap;
    engine::Tween _patience;
    bool _areHidden = false;
    engine::Tween _landing;
};

}  // namespace tournaments
