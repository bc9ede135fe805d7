#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace engine {

/// The servers on this machine that were started with the game. Links in settings name them by a host that
/// exists nowhere else: "http://servers.test/api/v2/". So each run can have servers of its own, on any port.
///
/// On a clock that is moved by hand they share it: each request tells them the time, and an answer that is to
/// come late is held back for so long by that clock.
inline constexpr std::string_view LocalServersHost = "http://servers.test/";

/// Where they answer: "http://127.0.0.1:41234". Without any, requests to them are refused at once.
void UseLocalServers(std::string address);
const std::string& LocalServers();

/// Only there may questions and answers travel without encryption: elsewhere, whoever stands between could
/// read and exchange them.
bool IsOnThisMachine(const std::string& url);

/// Tells them what a script wants of them, such as "/awards late 5", and waits until they have heard it.
/// Works without a network, too. The fault is their own answer.
Result<void> TellLocalServers(const std::string& words);

}  // namespace engine
