#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace engine {

/// The servers that are started with the game, on the same machine. The game's settings name them by a
/// host that exists only here: "http://servers.test/api/v2/". So each running game can have its own, on any
/// port.
///
/// With a test's clock, the servers use the same time: each request tells it to them. If an answer should
/// come late, the game delays it by that clock.
inline constexpr std::string_view LocalServersHost = "http://servers.test/";

/// Sets the real address of the local servers, such as "http://127.0.0.1:41234". Without one, requests to
/// them fail at once.
void UseLocalServers(std::string address);
const std::string& LocalServers();

/// Whether an address belongs to this machine. Only then may it use http: anywhere else, others could read
/// and change the data on its way.
bool IsOnThisMachine(const std::string& url);

/// Sends a script's words to the servers, such as "/awards late 5", and waits until they have taken effect.
/// Works without a network, too. A fault is the servers' own answer.
Result<void> TellLocalServers(const std::string& words);

}  // namespace engine
