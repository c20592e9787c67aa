/*
 * Answers requests from the test's function instead of a network. Start records the request and
 * asks for the answer at once; Deliver then holds it back by posting itself to the app's inbox
 * until the wait is over.
 */
#include "engine/testing/ScriptedHttp.h"

namespace Engine {

void ScriptedHttp::Start(const std::shared_ptr<HttpTransfer>& transfer) {
    const HttpRequest& request = transfer->Request();
    requests.push_back(request);
    std::optional<HttpResponse> response = answer ? answer(request) : std::nullopt;
    if (response && response->address.empty()) response->address = request.uri.Text();
    Deliver(transfer, std::move(response), frames);
}

void ScriptedHttp::Deliver(const std::weak_ptr<HttpTransfer>& transfer, std::optional<HttpResponse> response,
                           int wait) {
    _app.Inbox().Post([this, transfer, response = std::move(response), wait]() mutable {
        // A wait of 3 posts twice more and delivers on the third run; 1 or less delivers on the
        // first.
        if (wait > 1) return Deliver(transfer, std::move(response), wait - 1);
        const auto kept = transfer.lock();
        if (!kept) return;
        if (kept->IsStreamed() && response && response->status < 400) {
            // The body is moved out, so Finish gets a response without it. A body of 1,300,000
            // bytes arrives as two pieces of 524,288 and one of 251,424.
            const std::string body = std::exchange(response->body, {});
            constexpr std::size_t kPiece = 512 * 1024;
            for (std::size_t at = 0; at < body.size(); at += kPiece) kept->Take(*response, body.substr(at, kPiece));
        }
        kept->Finish(std::move(response));
    });
}

}  // namespace Engine
