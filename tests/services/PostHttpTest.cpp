/*
 * Sends a form to a small local server from a routine that belongs to a component, and notes which
 * of the two callbacks is called. The routine moves on only while the world is stepped, so the
 * tests step until it has ended.
 */
#include "services/PostHttp.hpp"
#include "tests/FreshWorld.hpp"
#include "tests/engine/Server.hpp"
#include <chrono>

namespace {

class Form : public engine::Component {};

class PostHttpTest : public FreshWorld {
protected:
    // Keeps a proxy named in the environment out of the way: with "*" no host is reached through
    // one.
    PostHttpTest() { setenv("no_proxy", "*", 1); }

    engine::RoutineHandle post(const std::string& url)
    {
        return engine::newObject("form").add<Form>().start(PostHttp::Post(
            url, {{"email", "mira@varnel.example"}, {"end", ""}},
            [this](const engine::HttpAnswer& answer) {
                heard += "done " + std::to_string(answer.status) + answer.body;
            },
            [this](const engine::HttpAnswer&) { heard += "error"; }));
    }
    // The network takes real time, so each turn sleeps a millisecond. After 20 seconds it gives
    // up, and the check that follows fails instead of the test hanging.
    template <class Done> static void runUntil(const Done& done)
    {
        const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!done() && std::chrono::steady_clock::now() < patience) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine::step(0.001f);
        }
    }
    std::string heard;
};

TEST_F(PostHttpTest, EveryAnswerIsDoneAndOnlySilenceAnError)
{
    std::string closed;
    {
        Server server(
            {"HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok", "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n"});
        closed = server.url();
        for (const char* expected : {"done 200ok", "done 404"}) {
            const engine::RoutineHandle routine = post(server.url());
            runUntil([&] { return !routine.isRunning(); });
            EXPECT_EQ(std::exchange(heard, ""), expected);
        }
        EXPECT_THAT(server.lastRequest, testing::HasSubstr("email=mira%40varnel.example"));
    }
    // The server went with its block, so nothing listens at its address any more.
    const engine::RoutineHandle refused = post(closed);
    runUntil([&] { return !refused.isRunning(); });
    EXPECT_EQ(heard, "error");
}

TEST_F(PostHttpTest, NobodyIsCalledOnceTheFormIsGone)
{
    // There are two answers, so that the first request, should it still arrive, doesn't use up the
    // second one's.
    Server server({"HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n"});
    post(server.url());
    engine::destroyNow(*engine::findObject("form")); // before any frame could bring the answer
    const engine::RoutineHandle later = post(server.url());
    runUntil([&] { return !later.isRunning(); });
    EXPECT_EQ(heard, "done 200"); // only the second one's
}

} // namespace
