/*
 * Checks web requests against a Server that hands out prepared raw answers in order. A request
 * returns at once with a shared answer, which is filled in later while the test steps the world.
 * waitFor() does that for plain requests, and the last test lets a routine wait instead. A status
 * tells that the server answered; without one, the error says why.
 */
#include "engine/system/Net.hpp"
#include "engine/scene/World.hpp"
#include "tests/engine/Server.hpp"
#include <chrono>
#include <cstdlib>
#include <gmock/gmock.h>
#include <thread>

using namespace engine;
using testing::HasSubstr;

namespace {

// Sleeps and steps the world in turns for at most 20 s of real time, then returns the answer
// whether it is done or not, so that a lost one fails the checks instead of hanging the test. The
// reference is good only while somebody holds the shared answer.
const HttpAnswer& waitFor(const std::shared_ptr<const HttpAnswer>& answer)
{
    const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!answer->isDone && std::chrono::steady_clock::now() < patience) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        step(0.001f);
    }
    return *answer;
}

class NetTest : public testing::Test {
protected:
    void SetUp() override
    {
        // Keeps a proxy named in the environment from getting between the tests and their server.
        setenv("no_proxy", "*", 1);
        resetWorld();
    }
};

TEST_F(NetTest, PostsAFormAndTellsStatusAndBody)
{
    Server server({"HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone"});
    const auto answer = postForm(server.url(), {{"e-mail", "mira+1@varnel.example"}, {"a b", "ü&="}, {"end", ""}});
    // Right after the call nothing can have arrived: the request must not block the frame that
    // makes it.
    EXPECT_FALSE(answer->isDone);
    EXPECT_EQ(waitFor(answer).status, 404);
    EXPECT_EQ(answer->body, "gone");
    EXPECT_EQ(answer->error, "") << "an error status is an answer";
    // A plus sign in a form stands for a space, so a real one has to be sent as %2B. The letter ü
    // becomes its two UTF-8 bytes.
    EXPECT_THAT(server.lastRequest, HasSubstr("\r\n\r\ne-mail=mira%2B1%40varnel.example&a%20b=%C3%BC%26%3D&end="));
    EXPECT_THAT(server.lastRequest, HasSubstr("application/x-www-form-urlencoded"));
}

TEST_F(NetTest, FollowsRedirectsOnlyToTheWeb)
{
    Server server({"HTTP/1.1 302 Found\r\nLocation: /there\r\nContent-Length: 0\r\n\r\n",
                   "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nthere",
                   "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n"});
    // Uses up the first two answers, the redirect and its target, so that the same address gives
    // the third one in the loop below.
    EXPECT_EQ(waitFor(download(server.url())).body, "there");
    for (const std::string& url : {server.url(), std::string("file:///etc/hostname")}) {
        // Copied, because the shared answer that download() returns is gone at the end of this
        // statement.
        const HttpAnswer answer = waitFor(download(url));
        EXPECT_EQ(answer.status, 0);
        EXPECT_EQ(answer.body, "");
        EXPECT_THAT(answer.error, HasSubstr("file"));
    }
}

TEST_F(NetTest, TellsWhyNoAnswerCame)
{
    std::string closed;
    {
        // The server ends with the block, so its address is one where nobody listens any more.
        Server gone({});
        closed = gone.url();
    }
    // The first answer promises 50 bytes and sends 4. The second request has to run into the limit
    // of 0.5 s.
    Server server({"HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nhalf", "never"});
    const std::pair<std::string, const char*> cases[] = {
        {"http://no..name/", "resolve"}, {closed, "connect"}, {server.url(), "remaining"}, {server.url(), "timed out"}};
    for (const auto& [url, reason] : cases) {
        const HttpAnswer answer = waitFor(download(url, 0.5f));
        EXPECT_EQ(answer.status, 0) << url;
        EXPECT_THAT(answer.error, HasSubstr(reason)) << url;
    }
}

class Asker : public Component {
public:
    std::vector<long> heard;
    // The address is taken by value, so the routine has its own copy, even after the statement
    // that started it is over.
    Routine ask(std::string url)
    {
        const auto answer = download(url);
        co_await answered(answer);
        heard.push_back(answer->status);
    }
};

TEST_F(NetTest, ARoutineHearsTheAnswerUnlessItHasEnded)
{
    const std::string ok = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
    Server server({ok, ok});
    Asker& asker = newObject("asker").add<Asker>();
    asker.start(asker.ask(server.url()));
    // The routine is ended while its request is under way. Waiting for a second request to the
    // same server gives the first answer time to arrive, and still nothing may be heard.
    asker.stopRoutines();
    waitFor(download(server.url()));
    EXPECT_TRUE(asker.heard.empty());

    Server second({ok});
    const RoutineHandle routine = asker.start(asker.ask(second.url()));
    // The limit of 5000 rounds, each of at least 1 ms, keeps a routine that never ends from
    // hanging the test.
    for (int i = 0; i < 5000 && routine.isRunning(); i++) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        step(0.001f);
    }
    EXPECT_THAT(asker.heard, testing::ElementsAre(200));
}

} // namespace
