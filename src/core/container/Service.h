#pragma once

#include "core/container/GlobalContext.h"
#include "core/container/VInitializeBase.h"

namespace core {

/// A service with a base of its own, which is a `VInitializeBase`; otherwise as `Service`.
///   class ProverbFacade final : public core::ServiceAs<core::IFeature, core::LocalStorage> {
template <class Base, class... Needs>
class ServiceAs : public Base {
public:
    using Base::Base;
    static std::vector<TypeKey> Dependencies() { return {TypeKey::Of<Needs>()...}; }

protected:
    /// Called once, when all that it needs has finished starting. It ends with `SetInitialized`, at once or
    /// later. What it keeps a pointer to outlives it.
    virtual void Start(Needs&... needs) = 0;

private:
    void OnInitialize() final { Start(*AllContexts().GetInstance<Needs>()...); }
};

/// A service, and in its own name the others that it needs:
///   class VNetwork final : public core::Service<IQuellAppController, IConfigController> {
///       void Start(IQuellAppController& app, IConfigController& config) override;
template <class... Needs>
using Service = ServiceAs<VInitializeBase, Needs...>;

}  // namespace core
