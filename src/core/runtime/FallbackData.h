#pragma once

#include <string>

namespace core {

/// The reason why a request of a feature failed: a code for programs, and JSON for logs and reports.
class IFallbackData {
public:
    virtual ~IFallbackData() = default;
    virtual int Code() const = 0;
    virtual std::string ToString() const = 0;
};

struct MessageFallbackData final : IFallbackData {
    explicit MessageFallbackData(std::string message = {}) : Message(std::move(message)) {}
    std::string Message;
    int Code() const override { return 10004; }
    std::string ToString() const override;
};

}  // namespace core
