#pragma once

#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "tournaments/ui/gifts/GiftBox.h"
#include "tournaments/ui/gifts/GiftBubble.h"

#include <memory>
#include <vector>

namespace tournaments {

/// All gifts of a board, on a node above its rows: how they come, and the one bubble that shows what is in
/// them.
class Gifts final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { visit("bubble", _template); }

    // ---- Their arrival
    /// Until they fly in or are revealed.
    void Hide() { SetAreHidden(true); }
    bool AreHidden() const { return _areHidden; }
    /// One for each row that is seen, from where their picture stands.
    void FlyFrom(const engine::Node& picture);
    /// Without any flight. If they are flying, nothing changes.
    void Reveal();

    // ---- The bubble
    /// Any touch closes it, and serves what lies there at the same time.
    void Open(GiftBox& gift);
    /// The present tap has closed it. For buttons that should do nothing else then.
    bool TookTap() const { return _closedByTap != nullptr; }

    void OnFrame(float) override;
    void OnLate(float) override;
    double RestsFor() const override;  // until somebody touches the screen

private:
    void SetAreHidden(bool areHidden);
    std::vector<GiftBox*> Seen() const;
    void Close();
    engine::Vec2 PlaceOf(const GiftBox& gift) const;

    std::shared_ptr<const engine::Template> _template;
    engine::Ref<GiftBubble> _bubble;  // from its first use on
    engine::Ref<GiftBox> _open;
    engine::Vec2 _place;  // where it was opened
    engine::Ref<GiftBox> _closedByTap;
    engine::Tween _patience;
    bool _areHidden = false;
    engine::Tween _landing;
};

}  // namespace tournaments
