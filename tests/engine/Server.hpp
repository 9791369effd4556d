// A web server on this machine for tests.
#pragma once
#include <arpa/inet.h>
#include <netinet/in.h>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

// Answers on 127.0.0.1, one connection after the other: each with the next reply, then it hangs up.
class Server {
public:
    explicit Server(std::vector<std::string> replies)
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 8);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        thread = std::thread([this, replies = std::move(replies)] {
            for (const std::string& reply : replies) answer(reply);
        });
    }
    ~Server()
    {
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
    }
    std::string url(const std::string& path = "/") const { return "http://127.0.0.1:" + std::to_string(port) + path; }
    std::string lastRequest;

private:
    static bool isWhole(const std::string& request)
    {
        const std::size_t headEnd = request.find("\r\n\r\n");
        if (headEnd == request.npos) return false;
        constexpr std::string_view length = "Content-Length: ";
        const std::size_t told = request.find(length);
        return told > headEnd || request.size() - headEnd - 4 >= std::stoul(request.substr(told + length.size()));
    }
    // Says that it will hang up: who sends the next request on the same line would find it cut.
    static void tell(int client, std::string reply)
    {
        if (const std::size_t firstLine = reply.find("\r\n"); firstLine != reply.npos)
            reply.insert(firstLine, "\r\nConnection: close");
        (void)!write(client, reply.data(), reply.size());
    }
    void answer(const std::string& reply)
    {
        const int client = accept(listener, nullptr, nullptr);
        if (client < 0) return;
        char buffer[4096];
        lastRequest.clear();
        while (!isWhole(lastRequest))
            if (const ssize_t size = read(client, buffer, sizeof buffer); size > 0)
                lastRequest.append(buffer, std::size_t(size));
            else
                break;
        if (reply == "never")
            (void)!read(client, buffer, sizeof buffer); // until the other side gives up
        else
            tell(client, reply);
        close(client);
    }
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    int port = 0;
    std::thread thread;
};
