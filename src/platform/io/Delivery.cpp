#include "platform/io/Delivery.h"

#include "platform/time/Scope.h"

namespace {

constexpr int longestDownload = 10 * 60'000;

class Transfer;

struct Share {
    const std::shared_ptr<Transfer> transfer;
    const std::function<void(const HttpResponse&)> done;
    const std::function<void(double part)> progress;
};
using Shares = std::vector<std::weak_ptr<Share>>;

// Whoever is told may let go of any share, and so of the transfer.
void tellAll(const Shares& shares, const std::function<void(const Share&)>& tell)
{
    for (const auto& each : shares)
        if (const std::shared_ptr<Share> share = each.lock())
            tell(*share);
}

class Transfer {
public:
    explicit Transfer(Order wanted) : order(std::move(wanted)) { begin(); }
    ~Transfer() { call.cancel(); }
    Transfer(const Transfer&) = delete;

    bool serves(const Order& other) const
    {
        return !hasEnded && order.address == other.address && order.knownVersion == other.knownVersion;
    }

    Shares shares;

private:
    void begin();
    void onProgress(double part) const;
    void onResponse(const HttpResponse& response);

    const Order order;
    HttpCall call;
    int failures = 0;
    Scope scope;
    bool hasEnded = false;
};

void Transfer::begin()
{
    HttpRequest request{.url = order.address,
                        .knownVersion = order.knownVersion,
                        .deadline = longestDownload,
                        .largestBody = order.largest};
    request.onProgress = [this](qint64 arrived, qint64 total) {
        if (arrived < total)
            onProgress(double(arrived) / double(total));
    };
    call = sendHttp(std::move(request), [this](const HttpResponse& response) { onResponse(response); });
}

void Transfer::onProgress(double part) const
{
    tellAll(Shares(shares), [part](const Share& share) {
        if (share.progress)
            share.progress(part);
    });
}

void Transfer::onResponse(const HttpResponse& response)
{
    if (response.mayPass() && failures < order.retries) {
        scope.after(pauseBeforeRetry(++failures), [this] { begin(); });
        return;
    }
    hasEnded = true;
    tellAll(std::exchange(shares, {}), [&](const Share& share) { share.done(response); });
}

std::vector<std::weak_ptr<Transfer>> transfers;

std::shared_ptr<Transfer> transferFor(const Order& order)
{
    std::erase_if(transfers, [](const auto& each) { return each.expired(); });
    for (const auto& each : transfers)
        if (const std::shared_ptr<Transfer> transfer = each.lock(); transfer->serves(order))
            return transfer;
    const auto transfer = std::make_shared<Transfer>(order);
    transfers.push_back(transfer);
    return transfer;
}

} // namespace

Delivery deliver(const Order& order, std::function<void(const HttpResponse&)> done,
                 std::function<void(double part)> progress)
{
    const auto share = std::make_shared<Share>(transferFor(order), std::move(done), std::move(progress));
    share->transfer->shares.push_back(share);
    return share;
}
