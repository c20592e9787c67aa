/*
 * Tests a download that unpacks, hashes and saves an answer while it counts the bytes written. A
 * table pairs answers and expected hashes with the saved bytes and the error text. A further test
 * breaks the output stream, and the last one drops running downloads to check that their writing
 * ends with them. The writing goes on in a thread of its own, so the progress callbacks touch only
 * atomics, and the stream must outlive the job.
 */
#include "net/http/Downstream.h"

#include <gtest/gtest.h>

#include <atomic>
#include <sstream>

#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/Finish.h"

using namespace Tavrin;
using Engine::HttpRequest;
using Engine::HttpResponse;

namespace {

// "packed text"
const std::string kPacked(
    "\x1f\x8b\x08\x00\x00\x00\x00\x00\x02\x03\x2b\x48\x4c\xce\x4e\x4d\x51\x28\x49\xad\x28\x01\x00\x0c\xf4\x0a\xd2\x0b"
    "\x00\x00\x00",
    31);

std::string Md5Of(std::string_view bytes) {
    Engine::Md5 md5;
    md5.Add(bytes);
    return Engine::ToHex(md5.Finish());
}

TEST(Downstream, SavesWhatIsWholeAndSaysWhatIsNot) {
    Engine::TestApp app;
    std::optional<HttpResponse> answer;
    app.Http().answer = [&](const HttpRequest&) { return answer; };
    const std::string large(1'300'000, 'x');
    std::string upper = Md5Of("text");
    std::ranges::transform(upper, upper.begin(), [](unsigned char c) { return std::toupper(c); });
    std::string damaged = kPacked;
    // Byte 12 lies behind the ten bytes of the gzip header, so the flipped bit damages the packed
    // data itself.
    damaged[12] ^= 1;
    const auto packed = [](std::string body) {
        return HttpResponse{200, std::move(body), {{"content-encoding", {"gzip"}}}};
    };
    const std::string corrupted = "DOWNLOAD_DATA_CORRUPTED";

    // An empty hash means that none is checked, and a "*" that the saved bytes are not compared,
    // as damaged data may yield anything before it is noticed. Hashes are of the unpacked text and
    // in lower case: the same digits in upper case do not match. The packed text cut to 25 bytes
    // still unpacks fully, but lacks 6 of the 8 bytes of its gzip trailer and so counts as
    // corrupted. Corrupted data stays in the output, so whoever owns the stream has to discard it.
    const struct {
        std::optional<HttpResponse> answer;
        std::string hash, saved, error;
    } cases[] = {
        {HttpResponse{200, large}, Md5Of(large), large, ""},
        {HttpResponse{200, "text"}, "", "text", ""},
        {HttpResponse{200, "text"}, Md5Of("Text"), "text", corrupted},
        {HttpResponse{200, "text"}, upper, "text", corrupted},
        {HttpResponse{200, ""}, "", "", ""},
        {HttpResponse{200, ""}, Md5Of(""), "", ""},
        {HttpResponse{200, ""}, Md5Of("text"), "", corrupted},
        {HttpResponse{204, "text"}, "", "", ""},
        {HttpResponse{204, "text"}, Md5Of("text"), "", corrupted},
        {packed(kPacked), Md5Of("packed text"), "packed text", ""},
        {packed(kPacked), Md5Of("another"), "packed text", corrupted},
        {packed(kPacked.substr(0, 25)), "", "packed text", corrupted},
        {packed(damaged), "", "*", corrupted},
        {HttpResponse{404, R"({"error": "GONE"})"}, Md5Of("text"), "", "GONE: "},
        {HttpResponse{500, "oh"}, "", "", "UNKOWN_SERVER_ERROR: oh"},
        {std::nullopt, Md5Of("text"), "", "NETWORK_ERROR: Request failed"},
    };
    for (const auto& c : cases) {
        answer = c.answer;
        std::ostringstream output;
        std::atomic<std::int64_t> written = 0;
        const Net::Downstream file(app.Http(), Engine::Uri("https://a.example/file"), c.hash, output);
        const auto download = file.Download([&](std::int64_t more) { written += more; });
        const Engine::ErrorPtr error = Finished(app, download).Error();
        EXPECT_EQ(error ? error->Text() : "", c.error);
        if (c.saved != "*") EXPECT_EQ(output.str(), c.saved) << c.error;
        // Progress counts what reached the stream, after unpacking, and not the bytes received.
        EXPECT_EQ(written, static_cast<std::int64_t>(output.str().size()));
    }
}

TEST(Downstream, FailsWithItsStream) {
    Engine::TestApp app;
    app.Http().answer = [](const HttpRequest&) { return HttpResponse{200, "text"}; };
    std::ostringstream full;
    full.setstate(std::ios::badbit);
    // The Downstream is a temporary and gone before the job runs, so the job must hold for itself
    // what it needs.
    const auto download =
        Net::Downstream(app.Http(), Engine::Uri("https://a.example/"), Md5Of("text"), full).Download();
    // The hash would match the answer, yet a failed write has to be reported as such and not as
    // corrupted data.
    EXPECT_EQ(Finished(app, download).Error()->Text(), "STORAGE_FAILED");
}

// What has been let go of may be gone in the next moment.
TEST(Downstream, LettingGoEndsTheWriting) {
    Engine::TestApp app;
    app.Http().answer = [](const HttpRequest&) { return HttpResponse{200, std::string(5'000'000, 'x')}; };
    // Every fourth attempt, beginning with the first, lets go at once; the others wait for the
    // first progress and so let go in the middle of the writing.
    for (int attempt = 0; attempt < 20; ++attempt) {
        auto output = std::make_unique<std::ostringstream>();
        std::atomic<bool> isWriting = false;
        const Net::Downstream file(app.Http(), Engine::Uri("https://a.example/"), "", *output);
        auto running =
            std::make_unique<Tessel::Coroutine>(file.Download([&](std::int64_t) { isWriting = true; })->Do());
        running->Resume(0.1f);
        app.Frames(1);
        while (attempt % 4 && !isWriting) std::this_thread::yield();
        // The order is the point: the stream is destroyed right after the job, so destroying the
        // job must not return while its thread can still write or call back.
        running.reset();
        output.reset();
    }
}

}  // namespace
