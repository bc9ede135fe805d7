#pragma once

#include "core/serializer/Records.h"
#include "engine/data/Json.h"
#include "platform/network/VNetwork.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace platform {

/// What a module wants from its server. Only the address is needed.
struct Question {
    std::string Url;
    engine::HttpHeaders Headers;  // the module's own; those that all servers expect are added
    bool HasOwnIds = false;       // on: player and device in Headers stand, for another player's data
    std::string Etag;             // of the reply that the module has, sent as If-None-Match
    float TimeOutSeconds = 0;     // for each attempt; 0 is none
    std::vector<int> RetryDelays = {60, 120, 240, 300};  // seconds between attempts; empty: a single attempt
    int Priority = 0;                                    // larger ones leave first when the queue is full
    bool UseGzip = false;  // for the body; replies in gzip are unpacked either way
    std::function<void(const VNetworkRequestFailedResult&)> OnFailedAttempt;  // the last one, too
};

template <class Reply>
struct Answer {
    std::optional<Reply> New;  // none: nothing is newer than what the question's tag names
    std::string Etag;          // for the next question
    engine::HttpHeaders Headers;

    std::string Header(std::string_view name) const { return engine::FindHeader(Headers, name).value_or(""); }
};

/// The answer, or why none came that is of use. The reason says it: NoInternet, ConnectionError (it could not
/// be reached, or broke off), TimeOut, ResponseCode (refused; code, headers and body are there),
/// DataProcessingError (unreadable or too large).
template <class Reply>
using AskResult = engine::Result<Answer<Reply>, VNetworkRequestFailedResult>;

/// What happens to a question while an earlier one is under way.
enum class AskOrder {
    AtOnce,      // both run
    OneByOne,    // it waits for its turn
    NewestOnly,  // it takes the place of the earlier one, which is never answered
};

struct AskRules {
    AskOrder Order = AskOrder::AtOnce;
    std::uint64_t MostBytes = 1024 * 1024;  // of a reply
};

/// What every Ask does, whatever its replies are: bytes there and back.
class AskBase : public engine::Tracked {
public:
    bool IsBusy() const { return !_asked.empty(); }
    /// Nothing that was asked is answered any more.
    void Cancel();
    /// The player waits: attempts that are under way are the last, and pauses end now.
    void Hurry();

protected:
    using Bytes = AskResult<std::string>;

    AskBase(const engine::Tracked& owner, VNetwork& network, AskRules rules);
    ~AskBase() override;
    void Send(
        engine::HttpMethod method, Question question, std::string body, std::function<void(Bytes)> done);
    static VNetworkRequestFailedResult Unreadable(const Bytes& bytes, std::string why);

private:
    struct Asked;
    using AskedPtr = std::shared_ptr<Asked>;
    engine::Routine Work(AskedPtr asked);

    std::shared_ptr<engine::Life> _owner;
    engine::Ref<VNetwork> _network;
    AskRules _rules;
    std::vector<AskedPtr> _asked;
};

/// Asks a server for one kind of reply: a stored record, an object with fields as JSON, or a plain text.
/// A module has one for each kind as a member:
///
///     platform::Ask<AwardsCatalog> _catalog{*this, network, {.MostBytes = 64 * 1024}};
///     _catalog.Get({.Url = link + "awards", .Etag = _known},
///         [this](const platform::AskResult<AwardsCatalog>& result) { … });
///
/// Each question is answered by one call on the main thread, never inside Get or Post, and not at all once
/// the owner or this object has gone.
template <class Reply>
class Ask final : public AskBase {
public:
    using Done = std::function<void(const AskResult<Reply>&)>;

    Ask(const engine::Tracked& owner, VNetwork& network, AskRules rules = {})
        : AskBase(owner, network, rules) {}

    void Get(Question question, Done done) {
        Send(engine::HttpMethod::Get, std::move(question), {}, Reading(std::move(done)));
    }
    /// The body is a record, an object with fields or a text. False: it can't be written, and nothing is
    /// sent.
    template <class Body>
    [[nodiscard]] bool Post(Question question, const Body& body, Done done) {
        engine::Result<std::string> bytes = Write(body);
        if (!bytes) return false;
        Send(engine::HttpMethod::Post, std::move(question), std::move(*bytes), Reading(std::move(done)));
        return true;
    }

private:
    template <class Body>
    static engine::Result<std::string> Write(const Body& body);
    static engine::Result<Reply> Read(const std::string& bytes);
    static std::function<void(Bytes)> Reading(Done done);
};

}  // namespace platform
