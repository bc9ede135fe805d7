#pragma once

namespace shell {

/// Adds the verbs with which scripts play live events: `event map` opens the screen of one as if the player
/// had earned it, `win 9` wins nine levels from there, by taps alone; `win 0` only closes its popups. `events
/// postcard hidden` (`shown`, `off`, `on`) changes what that kind may do: off, it begins nothing new.
void AddEventVerbs();

}  // namespace shell
