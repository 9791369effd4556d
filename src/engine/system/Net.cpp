/*
 * Carries HTTP transfers with libcurl's multi interface in one thread, while callers hold a shared
 * answer and watch its `isDone`. `send` puts a Transfer into `waiting`; the thread moves it to
 * `running` and, once it has ended, to `finished`, from where `deliver` fills the shared answer.
 * As the carrier's thread never writes to that answer, reading it needs no lock. The lock guards
 * `waiting`, `finished` and `isLeaving`, whereas `running` belongs to the thread until it has been
 * joined.
 */
#include "engine/system/Net.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/World.hpp"
#include <cmath>
#include <curl/curl.h>
#include <map>
#include <mutex>
#include <thread>

namespace engine {

namespace {

// 32 MiB, counted after unpacking, so a small compressed answer can't grow beyond it either.
constexpr std::size_t largestAnswer = 32 << 20;

// libcurl keeps pointers to `form`, `body` and `reason` during the transfer. The object must
// therefore stay at its address, and only the unique_ptr to it is moved about.
struct Transfer {
    std::string url, form, body;
    bool isPost = false;
    float timeout = 0;
    std::shared_ptr<HttpAnswer> answer; // touched by the main thread only
    HttpAnswer result;
    char reason[CURL_ERROR_SIZE] = "";
};
using TransferPtr = std::unique_ptr<Transfer>;

// libcurl calls this for each piece that arrives. The unnamed size is always 1, so the next
// parameter alone is the number of bytes.
std::size_t take(char* data, std::size_t, std::size_t size, void* to)
{
    std::string& body = *static_cast<std::string*>(to);
    if (body.size() + size > largestAnswer) return 0; // which ends the transfer
    body.append(data, size);
    return size;
}

// One thread carries all transfers.
class Carrier {
public:
    static Carrier& get()
    {
        static Carrier only;
        return only;
    }
    void send(TransferPtr transfer)
    {
        {
            const std::lock_guard guard(lock);
            waiting.push_back(std::move(transfer));
        }
        // Ends the poll in `run` early. If the thread isn't polling yet, its next poll returns at
        // once, so a transfer queued just before isn't held up.
        curl_multi_wakeup(multi);
    }
    std::vector<TransferPtr> takeFinished()
    {
        const std::lock_guard guard(lock);
        return std::exchange(finished, {});
    }

private:
    Carrier() : thread([this] { Log::guard([this] { run(); }); }) {}
    ~Carrier()
    {
        {
            const std::lock_guard guard(lock);
            isLeaving = true;
        }
        curl_multi_wakeup(multi);
        // Only after this may `running` and the handles be touched from here. Transfers that
        // haven't finished are dropped, and their answers never become done.
        thread.join();
        for (auto& [easy, transfer] : running) {
            // Each handle has to leave the multi handle before either is cleaned up. The Transfers
            // go later, with the map, when libcurl no longer points into them.
            curl_multi_remove_handle(multi, easy);
            curl_easy_cleanup(easy);
        }
        curl_multi_cleanup(multi);
    }

    void run()
    {
        while (true) {
            std::vector<TransferPtr> fresh;
            {
                const std::lock_guard guard(lock);
                if (isLeaving) return;
                // Taken out in one go, so that the lock isn't held while libcurl works.
                std::swap(fresh, waiting);
            }
            for (TransferPtr& transfer : fresh) begin(std::move(transfer));
            int active = 0, left = 0;
            curl_multi_perform(multi, &active);
            // `end` gets handle and result by value, because the message is no longer valid once
            // the handle has been removed.
            while (const CURLMsg* message = curl_multi_info_read(multi, &left))
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            // Returns sooner when a socket is ready, when libcurl has a timeout due or on a
            // wakeup; one second is only the upper bound.
            curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
        }
    }

    void begin(TransferPtr transfer)
    {
        CURL* easy = curl_easy_init();
        curl_easy_setopt(easy, CURLOPT_URL, transfer->url.c_str());
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        // What began protected stays protected.
        const bool isSecure = transfer->url.starts_with("https:");
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
        // Timeouts by signal don't go together with several threads.
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // don't wait for names when the program ends
        // Limits the whole transfer, not just the connecting: 2.5 becomes 2500 ms. What rounds to
        // 0 means no limit to libcurl.
        curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, std::lround(transfer->timeout * 1000));
        curl_easy_setopt(easy, CURLOPT_USERAGENT, "varnel");
        curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
        if (transfer->isPost) {
            // With the size given, libcurl doesn't look for a closing zero. It doesn't copy the
            // form, which has to live as long as the transfer.
            curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer->form.size()));
            curl_easy_setopt(easy, CURLOPT_POSTFIELDS, transfer->form.c_str());
        }
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, take);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, &transfer->body);
        curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, transfer->reason);
        curl_multi_add_handle(multi, easy);
        running[easy] = std::move(transfer);
    }

    void end(CURL* easy, CURLcode code)
    {
        // Takes the entry out of the map together with its ownership, so the Transfer outlives the
        // cleanup of its handle below.
        TransferPtr transfer = std::move(running.extract(easy).mapped());
        HttpAnswer& result = transfer->result;
        result.isDone = true;
        // Says only that an answer came through: a 404 lands here too, with its status and body.
        if (code == CURLE_OK) {
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &result.status);
            result.body = std::move(transfer->body);
        } else {
            // The buffer holds the more exact text, but libcurl may leave it empty; then the
            // general one for the code is used.
            result.error = *transfer->reason ? transfer->reason : curl_easy_strerror(code);
        }
        curl_multi_remove_handle(multi, easy);
        curl_easy_cleanup(easy);
        const std::lock_guard guard(lock);
        finished.push_back(std::move(transfer));
    }

    CURLM* multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    std::map<CURL*, TransferPtr> running;
    std::mutex lock;
    std::vector<TransferPtr> waiting, finished;
    bool isLeaving = false;
    std::thread thread; // last: it uses all the others
};

// Transfers sent but not yet delivered. It has no lock, so sending and delivering must happen in
// the same thread. While it is 0, `deliver` doesn't touch the Carrier, and a program that sends
// nothing never starts its thread.
int underWay = 0;
void deliver()
{
    if (!underWay) return;
    for (const TransferPtr& transfer : Carrier::get().takeFinished()) {
        *transfer->answer = std::move(transfer->result);
        underWay--;
    }
}
const AtPhase delivers(Phase::Physics, deliver);

std::shared_ptr<const HttpAnswer> send(TransferPtr transfer)
{
    // The transfer holds a share of its own, so the caller may drop the answer early and `deliver`
    // still has a place to write to.
    auto answer = std::make_shared<HttpAnswer>();
    transfer->answer = answer;
    underWay++;
    Carrier::get().send(std::move(transfer));
    return answer;
}

// Percent-encodes all but letters, digits and "-._~", so that a value can't break up the form: "a
// b&c" becomes "a%20b%26c".
std::string encode(const std::string& text)
{
    char* escaped = curl_easy_escape(nullptr, text.data(), int(text.size()));
    std::string result = escaped;
    curl_free(escaped);
    return result;
}

} // namespace

std::shared_ptr<const HttpAnswer> postForm(const std::string& url, FormFields fields, float timeout)
{
    auto transfer = std::make_unique<Transfer>();
    transfer->url = url, transfer->timeout = timeout, transfer->isPost = true;
    for (const auto& [name, value] : fields) {
        // The fields a = "1" and b = "x y" give "a=1&b=x%20y".
        if (!transfer->form.empty()) transfer->form += '&';
        transfer->form += encode(name) + '=' + encode(value);
    }
    return send(std::move(transfer));
}

std::shared_ptr<const HttpAnswer> download(const std::string& url, float timeout)
{
    auto transfer = std::make_unique<Transfer>();
    transfer->url = url, transfer->timeout = timeout;
    return send(std::move(transfer));
}

// Takes the pointer by value: the routine keeps the answer alive between frames, even if the
// caller lets go of it. Null ends the wait at once.
Routine answered(std::shared_ptr<const HttpAnswer> answer)
{
    while (answer && !answer->isDone) co_await frame();
}

} // namespace engine
