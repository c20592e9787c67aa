#pragma once

#include <functional>
#include <memory>
#include <ostream>
#include <string>

#include "async/monads/Monad.h"
#include "engine/net/Http.h"

namespace Tavrin::Net {

// Downloads one file into a stream. Only pieces of it are ever in memory; a thread of its own writes and checks them.
class Downstream {
public:
    // The hash is the MD5 in lower case of what is written, which was unpacked if it came packed; an empty one checks
    // nothing. The stream is the caller's, and must live until the download has ended or was let go of.
    Downstream(Engine::Http& http, Engine::Uri uri, std::string hash, std::ostream& output);

    // The callback hears how many more bytes were written, on the thread that writes them.
    Tessel::MonadPtr<Tessel::None> Download(std::function<void(std::int64_t)> processCallback = {}) const;

private:
    struct Body;

    Engine::Http& _http;
    Engine::Uri _uri;
    std::shared_ptr<Body> _body;
};

}  // namespace Tavrin::Net
