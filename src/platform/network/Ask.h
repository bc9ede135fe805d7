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
#include <utility>
#include <vector>

namespace platform {

/// A question to a module's server. Only the address is required.
struct Question {
    std::string Url;
    engine::HttpHeaders Headers;  // the module's own headers; those that all servers expect are added
    bool HasOwnIds = false;       // true: ids of player and install in Headers replace the usual ones
    std::string Etag;             // the tag of the reply that the module already has; sent as If-None-Match
    float TimeOutSeconds = 0;     // seconds for each attempt; 0: no limit
    // Seconds until the first byte of the reply, and without further ones; 0: no such limit.
    float FirstByteDownloadedTimeOutSeconds = 0;
    float DownloadedBytesChangedTimeOutSeconds = 0;
    std::vector<int> RetryDelays = {60, 120, 240, 300};  // seconds between attempts; empty: a single attempt
    int Priority = 0;      // if the queue is full, larger priorities are sent first
    bool UseGzip = false;  // packs the body; packed replies are always unpacked
    // Called after each failed attempt, also the last one.
    std::function<void(const VNetworkRequestFailedResult&)> OnFailedAttempt;
};

template <class T>
struct Answer {
    // None: the reply that the module has is still current, or Put, Delete or Head got an answer without a
    // body.
    std::optional<T> New;
    std::string Etag;  // the tag for the next question
    engine::HttpHeaders Headers;
    int ResponseCode = 0;

    std::string Header(std::string_view name) const { return engine::FindHeader(Headers, name).value_or(""); }
};

/// The answer, or the reason why there is none: NoInternet, ConnectionError (the server wasn't reached, or
/// the connection broke), TimeOut, ServerTimedOut, ClientTimedOut (see the limits of a question),
/// ResponseCode (the server refused; code, headers and body are there), DataProcessingError (the reply is
/// unreadable or too large).
template <class T>
using AskResult = engine::Result<Answer<T>, VNetworkRequestFailedResult>;

/// The answer for a routine that waits. Cancelling the question stops the routine, too.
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

/// What happens to a question while an earlier one is still open.
enum class AskOrder {
    AtOnce,      // both run
    OneByOne,    // the new one waits for its turn
    NewestOnly,  // the new one replaces the earlier one, which gets no answer
};

struct AskRules {
    AskOrder Order = AskOrder::AtOnce;
    std::uint64_t MostBytes = 1024 * 1024;  // the largest reply
};

/// The part of `Ask` that doesn't depend on the type of its replies: it sends and receives bytes.
///
/// Repeated questions are slowed down, in case a server's answer makes a screen ask again and again: the
/// first few times the same question is sent at once, later ones wait.
class AskBase : public engine::Tracked {
public:
    /// A server's reply with its unpacked body.
    struct Reply {
        VNetworkRequestSucceedResult Result;
        bool IsNew = true;  // false: there is nothing to read
        std::string Etag;
        std::string Body;
    };

    bool IsBusy() const { return !_asked.empty(); }
    /// Whether an open question still waits to be sent.
    bool IsWaiting() const;
    /// The time when the latest question was sent, by the steady clock. Minus infinity if there was none.
    double LeftAt() const { return _leftAt; }
    /// Cancels all open questions. They get no answer any more.
    void Cancel();
    /// Call this when the player waits for an answer: pauses end now, and the present attempts are the last.
    void Hurry();
    /// Call this when the player waits, but a later answer is also of use: pauses end now, and further
    /// attempts may follow.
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
    // For each question, the time when all its pauses are over. Each sending adds one pause.
    std::map<std::string, double> _rested;
};

/// Asks a server for one type of reply: a stored record, an object with fields as JSON, or a plain text. A
/// module has one member for each type:
///
///     platform::Ask<AwardsCatalog> _catalog{*this, network, {.MostBytes = 64 * 1024}};
///     _catalog.Get({.Url = link + "awards", .Etag = _known},
///         [this](const platform::AskResult<AwardsCatalog>& result) { … });
///
/// Each question is answered by one call on the main thread, never inside Get, Post and the others. If the
/// owner or this object is gone by then, there is no call. A routine can wait for the answer instead:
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
    void Head(Question question, Done done) {
        Send(engine::HttpMethod::Head, std::move(question), {}, Reading(std::move(done)));
    }
    void Delete(Question question, Done done) {
        Send(engine::HttpMethod::Delete, std::move(question), {}, Reading(std::move(done)));
    }
    /// Sends a body: a record, an object with fields or a text. If it can't be written, nothing is sent.
    template <class Body>
    engine::Result<void> Post(Question question, const Body& body, Done done) {
        return SendBody(engine::HttpMethod::Post, std::move(question), body, std::move(done));
    }
    template <class Body>
    engine::Result<void> Put(Question question, const Body& body, Done done) {
        return SendBody(engine::HttpMethod::Put, std::move(question), body, std::move(done));
    }

    Answering<T> Get(Question question) { return Wait(engine::HttpMethod::Get, std::move(question)); }
    Answering<T> Head(Question question) { return Wait(engine::HttpMethod::Head, std::move(question)); }
    Answering<T> Delete(Question question) { return Wait(engine::HttpMethod::Delete, std::move(question)); }
    /// Sends a body, for a routine that waits for the answer. If the body can't be written, the answer is a
    /// fault with a message but no reason.
    template <class Body>
    Answering<T> Post(Question question, const Body& body) {
        return Wait(engine::HttpMethod::Post, std::move(question), body);
    }
    template <class Body>
    Answering<T> Put(Question question, const Body& body) {
        return Wait(engine::HttpMethod::Put, std::move(question), body);
    }

private:
    template <class Body>
    engine::Result<void> SendBody(engine::HttpMethod method, Question question, const Body& body, Done done) {
        engine::Result<std::string> bytes = Write(body);
        if (!bytes) return engine::Fail(bytes.Fault());
        Send(method, std::move(question), std::move(*bytes), Reading(std::move(done)));
        return {};
    }

    template <class Body = std::string>
    Answering<T> Wait(engine::HttpMethod method, Question question, const Body& body = {}) {
        const auto answer = std::make_shared<std::optional<AskResult<T>>>();
        const auto sent = SendBody(
            method, std::move(question), body, [answer](const AskResult<T>& result) { *answer = result; });
        if (!sent) *answer = VNetworkRequestFailedResult{.Message = sent.Fault()};
        return Answering<T>(answer);
    }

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
