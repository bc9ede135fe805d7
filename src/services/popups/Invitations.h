#pragma once

#include <optional>

namespace services {

/// How popups that nobody asked for share the player's patience. News of the player's own, such as a medal,
/// come at the next free moment. An invitation waits for a session in which nothing else has come:
///
///     auto& invitations = engine::Service<Invitations>();
///     if (isInvitation && !invitations.MayCome()) return false;
///     …
///     invitations.PopUpCame();
class Invitations final {
public:
    bool MayCome() const;
    /// While all features are asked for their news.
    void SetHeldBack(bool areHeldBack) { _areHeldBack = areHeldBack; }
    /// By itself, of either sort. A request for a rating is one, too.
    void PopUpCame();

private:
    std::optional<int> _session;  // the latest one with such a popup
    bool _areHeldBack = false;
};

}  // namespace services
