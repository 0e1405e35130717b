#include "engine/platform/WebSender.h"

#include <curl/curl.h>

#include <memory>

#include "engine/base/MainThread.h"

namespace vobrk {

WebSender& WebSender::Default() {
    MainThread::IsMain();  // the queue must be there first, to outlive the thread that posts to it
    static WebSender sender;
    return sender;
}

WebSender::~WebSender() {
    {
        std::lock_guard guard(mutex);
        isStopping = true;
    }
    wake.notify_all();
    if (thread.joinable()) thread.join();
}

void WebSender::Send(WebRequest request, Then then) {
    // Here, since the library would leave something behind in a thread that ends.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)ready;
    std::lock_guard guard(mutex);
    queue.push_back({std::move(request), std::move(then)});
    if (!thread.joinable()) thread = std::thread([this] { Run(); });
    wake.notify_all();
}

void WebSender::Run() {
    for (;;) {
        std::unique_lock guard(mutex);
        wake.wait(guard, [this] { return isStopping || !queue.empty(); });
        if (isStopping) return;
        Waiting next = std::move(queue.front());
        queue.pop_front();
        guard.unlock();
        WebAnswer answer = Ask(next.request);
        if (isStopping) return;
        MainThread::Post([then = std::move(next.then), answer = std::move(answer)] {
            if (then) then(answer);
        });
    }
}

WebAnswer WebSender::Ask(const WebRequest& request) const {
    std::unique_ptr<CURL, void (*)(CURL*)> handle(curl_easy_init(), curl_easy_cleanup);
    auto set = [&](CURLoption option, auto value) { curl_easy_setopt(handle.get(), option, value); };

    WebAnswer answer;
    std::string error(CURL_ERROR_SIZE, 0);
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeoutSeconds * 1000));
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_ERRORBUFFER, error.data());

    curl_write_callback write = [](char* bytes, size_t, size_t size, void* body) {
        static_cast<std::string*>(body)->append(bytes, size);
        return size;
    };
    set(CURLOPT_WRITEFUNCTION, write);
    set(CURLOPT_WRITEDATA, &answer.body);
    curl_xferinfo_callback progress = [](void* stopping, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
        return static_cast<int>(*static_cast<const std::atomic<bool>*>(stopping));
    };
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, progress);
    set(CURLOPT_XFERINFODATA, &isStopping);

    if (request.body) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
        set(CURLOPT_POSTFIELDS, request.body->data());
    }
    curl_slist* headers = nullptr;
    for (auto& header : request.headers) headers = curl_slist_append(headers, header.c_str());
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> owned(headers, curl_slist_free_all);
    set(CURLOPT_HTTPHEADER, headers);

    CURLcode result = curl_easy_perform(handle.get());
    if (result == CURLE_OK) {
        long status = 0;
        curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
        answer.status = static_cast<int>(status);
    } else {
        answer.error = error[0] ? error.c_str() : curl_easy_strerror(result);
        answer.body.clear();
    }
    return answer;
}

}  // namespace vobrk
