#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/net/Http.h"

namespace Engine {

// Stands in for all servers: a function of the test's answers.
class ScriptedHttp : public Http {
public:
    using Http::Http;

    // The answer to a request; none: no answer comes. Unset, none ever does.
    std::function<std::optional<HttpResponse>(const HttpRequest&)> answer;
    // In which frame after the request its answer appears. The function may change it for its own.
    int frames = 1;
    // All that was asked, in order.
    std::vector<HttpRequest> requests;

protected:
    void Start(const std::shared_ptr<HttpTransfer>& transfer) override;

private:
    void Deliver(const std::weak_ptr<HttpTransfer>& transfer, std::optional<HttpResponse> response, int wait);
};

}  // namespace Engine
