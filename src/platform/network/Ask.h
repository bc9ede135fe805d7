#pragma once

#include "core/serializer/Records.h"
#include "engine/data/Json.h"
#include "engine/run/Routine.h"
#include "platform/network/VNetwork.h"

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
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

template <class T>
struct Answer {
    std::optional<T> New;  // none: nothing is newer than what the question's tag names
    std::string Etag;      // for the next question
    engine::HttpHeaders Headers;
    int ResponseCode = 0;

    std::string Header(std::string_view name) const { return engine::FindHeader(Headers, name).value_or(""); }
};

/// The answer, or why none came that is of use. The reason says it: NoInternet, ConnectionError (it could not
/// be reached, or broke off), TimeOut, ResponseCode (refused; code, headers and body are there),
/// DataProcessingError (unreadable or too large).
template <class T>
using AskResult = engine::Result<Answer<T>, VNetworkRequestFailedResult>;

/// The answer as a routine gets it. Whoever cancels the question stops the routine, too.
template <class T>
class Answering final : public engine::Wait {
public:
    explicit Answering(std::shared_ptr<std::optional<AskResult<T>>> answer)
        : engine::Wait(engine::UntilHolds([answer] { return answer->has_value(); })),
          _answer(std::move(answer)) {}
    AskResult<T> await_resume() const { return std::move(**_answer); }

private:
    std::shared_ptr<std::optional<AskResult<T>>> _answer;
};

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
///
/// Whatever a server says and a screen makes of it, the same question has a pause: the first few times it
/// goes at once, and from then on it waits.
class AskBase : public engine::Tracked {
public:
    /// As it came, once unpacked.
    struct Reply {
        VNetworkRequestSucceedResult Result;
        bool IsNew = true;
        std::string Etag;
        std::string Body;
    };

    bool IsBusy() const { return !_asked.empty(); }
    /// When the latest question left, by the steady clock. None: before that clock began.
    double LeftAt() const { return _leftAt; }
    /// Nothing that was asked is answered any more.
    void Cancel();
    /// The player waits: attempts under way are the last, and pauses end now.
    void Hurry();
    /// The player waits, and would like to have it later, too: pauses end now, and no attempt is the last.
    void TryAgain();

protected:
    using Result = engine::Result<Reply, VNetworkRequestFailedResult>;

    AskBase(const engine::Tracked& owner, VNetwork& network, AskRules rules);
    ~AskBase() override;
    void Send(
        engine::HttpMethod method, Question question, std::string body, std::function<void(Result)> done);
    static VNetworkRequestFailedResult Unreadable(
        const VNetworkRequestSucceedResult& result, std::string why);

private:
    struct Asked;
    using AskedPtr = std::shared_ptr<Asked>;
    engine::Routine Work(AskedPtr asked);
    void Start(const AskedPtr& asked);
    bool MayBeAsked(const Asked& asked) const;
    void CountPause(const Asked& asked);

    std::shared_ptr<engine::Life> _owner;
    engine::Ref<VNetwork> _network;
    AskRules _rules;
    std::vector<AskedPtr> _asked;
    double _leftAt = -std::numeric_limits<double>::infinity();
    std::map<std::string, double> _rested;  // by question: when the pauses after all earlier ones are over
};

/// Asks a server for one kind of reply: a stored record, an object with fields as JSON, or a plain text.
/// A module has one for each kind as a member:
///
///     platform::Ask<AwardsCatalog> _catalog{*this, network, {.MostBytes = 64 * 1024}};
///     _catalog.Get({.Url = link + "awards", .Etag = _known},
///         [this](const platform::AskResult<AwardsCatalog>& result) { … });
///
/// Each question is answered by one call on the main thread, never inside Get or Post, and not at all once
/// the owner or this object has gone. A routine waits for the answer instead:
///
///     const platform::AskResult<AwardsCatalog> catalog = co_await _catalog.Get(question);
template <class T>
class Ask final : public AskBase {
public:
    using Done = std::function<void(const AskResult<T>&)>;

    Ask(const engine::Tracked& owner, VNetwork& network, AskRules rules = {})
        : AskBase(owner, network, rules) {}

    void Get(Question question, Done done) {
        Send(engine::HttpMethod::Get, std::move(question), {}, Reading(std::move(done)));
    }
    /// The body is a record, an object with fields or a text. When it can't be written, nothing is sent.
    template <class Body>
    engine::Result<void> Post(Question question, const Body& body, Done done) {
        engine::Result<std::string> bytes = Write(body);
        if (!bytes) return engine::Fail(bytes.Fault());
        Send(engine::HttpMethod::Post, std::move(question), std::move(*bytes), Reading(std::move(done)));
        return {};
    }

    Answering<T> Get(Question question) {
        const auto answer = std::make_shared<std::optional<AskResult<T>>>();
        Get(std::move(question), [answer](const AskResult<T>& result) { *answer = result; });
        return Answering<T>(answer);
    }
    /// A body that can't be written is a fault without a reason, only with a message.
    template <class Body>
    Answering<T> Post(Question question, const Body& body) {
        const auto answer = std::make_shared<std::optional<AskResult<T>>>();
        const auto sent =
            Post(std::move(question), body, [answer](const AskResult<T>& result) { *answer = result; });
        if (!sent) *answer = VNetworkRequestFailedResult{.Message = sent.Fault()};
        return Answering<T>(answer);
    }

private:
    template <class Body>
    static engine::Result<std::string> Write(const Body& body) {
        if constexpr (core::StoredRecord<Body>) {
            return core::WriteRecord(body);
        } else if constexpr (engine::HasFields<Body>) {
            return engine::ToJson(body);
        } else {
            return std::string(body);
        }
    }

    static engine::Result<T> Read(std::string bytes) {
        if constexpr (core::StoredRecord<T>) {
            auto record = core::ReadRecord<T>(bytes);
            if (!record) return engine::Fail(record.Fault().Reason);
            return std::move(*record);
        } else if constexpr (engine::HasFields<T>) {
            return engine::FromJson<T>(bytes);
        } else {
            return bytes;
        }
    }

    static std::function<void(Result)> Reading(Done done) {
        return [done = std::move(done)](Result reply) {
            if (!done) return;
            if (!reply) return done(reply.Fault());
            Answer<T> answer{
                {}, std::move(reply->Etag), reply->Result.ResponseHeaders, reply->Result.ResponseCode};
            if (reply->IsNew) {
                engine::Result<T> read = Read(std::move(reply->Body));
                if (!read) return done(Unreadable(reply->Result, read.Fault()));
                answer.New = std::move(*read);
            }
            done(answer);
        };
    }
};

}  // namespace platform
