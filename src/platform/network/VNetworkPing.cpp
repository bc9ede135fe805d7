#include "platform/network/VNetworkPing.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/ValueText.h"
#include "engine/run/Routine.h"
#include "engine/run/Tasks.h"

#include <netdb.h>
#include <netinet/in.h>
#include <netinet/ip_icmp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cstring>
#include <utility>

namespace platform {

namespace {

struct Echo {
    icmphdr Head{};
    std::uint64_t Mark = 0;
};

/// Opens a socket for pings. Some systems let every program send pings, others only the administrator.
int OpenSocket() {
    const int plain = ::socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, IPPROTO_ICMP);
    return plain >= 0 ? plain : ::socket(AF_INET, SOCK_RAW | SOCK_NONBLOCK | SOCK_CLOEXEC, IPPROTO_ICMP);
}

std::uint16_t Checksum(const Echo& echo) {
    std::array<std::uint16_t, sizeof(Echo) / 2> words;
    std::memcpy(words.data(), &echo, sizeof(echo));
    std::uint32_t sum = 0;
    for (const std::uint16_t word : words) sum += word;
    while (sum >> 16) sum = (sum & 0xffff) + (sum >> 16);
    return static_cast<std::uint16_t>(~sum);
}

/// The host's name in an address such as "https://example.com/status".
std::string HostIn(std::string_view address) {
    if (const auto scheme = address.find("://"); scheme != address.npos) address.remove_prefix(scheme + 3);
    address = address.substr(0, address.find('/'));
    const auto port = address.find(':');
    if (port != address.rfind(':')) return std::string(address);  // an IPv6 address has several colons
    return std::string(address.substr(0, port));
}

/// Finds the network addresses of hosts. This takes time, so call it on another thread than the main one.
std::vector<std::uint32_t> Resolve(const std::vector<std::string>& hosts) {
    std::vector<std::uint32_t> addresses;
    for (const std::string& address : hosts) {
        const std::string host = HostIn(engine::Trim(address));
        addrinfo hints{};
        hints.ai_family = AF_INET;
        hints.ai_socktype = SOCK_DGRAM;
        addrinfo* found = nullptr;
        if (::getaddrinfo(host.c_str(), nullptr, &hints, &found) != 0) continue;
        for (const addrinfo* entry = found; entry; entry = entry->ai_next) {
            sockaddr_in address;
            std::memcpy(&address, entry->ai_addr, sizeof(address));
            addresses.push_back(address.sin_addr.s_addr);
        }
        ::freeaddrinfo(found);
    }
    return addresses;
}

}  // namespace

bool VNetworkPing::IsAllowed() {
    const int socket = OpenSocket();
    if (socket >= 0) ::close(socket);
    return socket >= 0;
}

void VNetworkPing::Ping(std::function<void(bool)> callback) {
    _waiting.push_back(std::move(callback));
    if (_waiting.size() > 1) return;
    _socket = OpenSocket();
    if (_socket < 0) return Answer(true);
    engine::Tasks()
        .Run([hosts = _settings.Hosts] { return Resolve(hosts); })
        .Then(*this, [this](const std::vector<std::uint32_t>& addresses) {
            if (addresses.empty()) {
                engine::Log().Once(engine::LogKind::Warning,
                    "none of these has an address, so nobody finds out whether there is a network: " +
                        engine::Join(_settings.Hosts, ", "));
                return Answer(true);
            }
            Send(addresses);
            engine::Run(*this, [this]() -> engine::Routine {
                const double end = engine::Clock().Real() + _settings.ResponseWaitLimit;
                bool hasEcho = false;
                co_await engine::Until([&] {
                    hasEcho = HasEcho();
                    return hasEcho || engine::Clock().Real() >= end;
                });
                Answer(hasEcho);
            });
        });
}

void VNetworkPing::Send(const std::vector<std::uint32_t>& addresses) {
    _mark = engine::RandomSource().Next();
    Echo echo;
    echo.Head.type = ICMP_ECHO;
    echo.Mark = _mark;
    echo.Head.checksum = Checksum(echo);
    for (const std::uint32_t address : addresses) {
        sockaddr_in to{};
        to.sin_family = AF_INET;
        to.sin_addr.s_addr = address;
        // If a host can't be reached, there is just no answer.
        (void)::sendto(_socket, &echo, sizeof(echo), 0, reinterpret_cast<const sockaddr*>(&to), sizeof(to));
    }
}

bool VNetworkPing::HasEcho() const {
    std::array<unsigned char, 512> packet;
    ssize_t length = 0;
    while ((length = ::recv(_socket, packet.data(), packet.size(), 0)) > 0) {
        // A raw socket, which only the administrator can open, also returns the header of the packet. This
        // header begins with its version, 4.
        const std::size_t start = packet[0] >> 4 == 4 ? (packet[0] & 15u) * 4u : 0;
        Echo echo;
        if (static_cast<std::size_t>(length) < start + sizeof(echo)) continue;
        std::memcpy(&echo, packet.data() + start, sizeof(echo));
        if (echo.Head.type == ICMP_ECHOREPLY && echo.Mark == _mark) return true;
    }
    return false;
}

void VNetworkPing::Answer(bool isConnected) {
    Close();
    for (const auto& callback : std::exchange(_waiting, {})) {
        engine::Guarded("answer of a ping", [&] { callback(isConnected); });
    }
}

void VNetworkPing::Close() {
    if (_socket >= 0) ::close(std::exchange(_socket, -1));
}

}  // namespace platform
