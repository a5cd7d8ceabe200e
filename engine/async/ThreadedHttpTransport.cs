/*
 * Runs each HTTP request as a background task and hands its reply back through a queue, so that
 * callbacks run on the thread that calls RunCallbacks. Send returns at once; SendAsync does the
 * transfer and turns its exceptions into error replies. RunCallbacks has to be called regularly,
 * or no reply is delivered. Meanwhile the task updates the byte counts in the shared HttpCall.
 */
namespace Korvo.Engine;

using System.Collections.Concurrent;
using System.Net.Http.Headers;
using System.Security.Cryptography.X509Certificates;
using Korvo.Networking;

/// <summary>Sends HTTP requests over the network.</summary>
/// <param name="trust">The root certificates to trust instead of those of the device.</param>
public sealed class ThreadedHttpTransport(X509ChainPolicy trust = null) : IHttpTransport
{
    /// <summary>Limits the memory that is allocated in advance, because the announced length may be wrong.</summary>
    const long MaxPreallocatedBytes = 1 << 20;

    readonly HttpClient _client = new(
        new SocketsHttpHandler
        {
            Proxy = new SystemProxy(),
            SslOptions =
            {
                CertificateChainPolicy = trust,
                RemoteCertificateValidationCallback = (_, _, _, faults) => ForceAcceptAll.ValidateCertificate(faults),
            },
        }
    )
    {
        // SendAsync applies the timeout of each call itself, so the client must not add a limit of
        // its own.
        Timeout = Timeout.InfiniteTimeSpan,
    };

    readonly ConcurrentQueue<Action> _replies = [];

    public HttpCall Send(HttpCall call, Action<HttpReply> onReply)
    {
        _ = Task.Run(async () =>
        {
            var reply = await SendAsync(call);
            _replies.Enqueue(() =>
            {
                // Checked when the callback runs, so a call that is aborted while its reply waits
                // in the queue stays silent too.
                if (!call.IsAborted)
                    onReply(reply);
            });
        });
        return call;
    }

    async Task<HttpReply> SendAsync(HttpCall call)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(call.Cancellation.Token);
        try
        {
            using var request = new HttpRequestMessage(new HttpMethod(call.Method), call.Url);
            if (call.Body != null)
            {
                request.Content = new ByteArrayContent(call.Body);
                request.Content.Headers.ContentType = MediaTypeHeaderValue.Parse(call.ContentType);
            }
            // Content headers such as Content-Type are refused here without an exception; the type
            // comes from ContentType above.
            foreach (var (name, value) in call.Headers)
                request.Headers.TryAddWithoutValidation(name, value);

            timeout.CancelAfter(call.Timeout);
            using var response = await _client.SendAsync(
                request,
                HttpCompletionOption.ResponseHeadersRead,
                timeout.Token
            );
            int status = (int)response.StatusCode;
            // 0 stands for an unknown length.
            call.TotalBytes = response.Content.Headers.ContentLength ?? 0;
            await using var body = await response.Content.ReadAsStreamAsync(timeout.Token);

            // The body of an error status goes to memory, so that it never mixes with the content
            // in OutputStream.
            bool toStream = call.OutputStream != null && response.IsSuccessStatusCode;
            var target = toStream
                ? call.OutputStream
                : new MemoryStream((int)Math.Min(call.TotalBytes, MaxPreallocatedBytes));
            var buffer = new byte[64 * 1024];
            long bytesLeft = call.MaxReplyBytes;
            while (true)
            {
                // The timeout restarts with every received part, so that long downloads do not fail.
                timeout.CancelAfter(call.Timeout);
                int read = await body.ReadAsync(buffer, timeout.Token);
                if (read == 0)
                    break;
                // Counted before writing: with a limit of 100,000, reads of 60,000 and 50,000
                // leave 40,000 and then -10,000, which fails. The first part is already in the
                // target by then. A body of exactly the limit passes.
                bytesLeft -= read;
                if (bytesLeft < 0)
                    return HttpReply.CreateTooLongError(status, call);
                await target.WriteAsync(buffer.AsMemory(0, read), timeout.Token);
                call.ReceivedBytes += read;
            }
            return new HttpReply(status, toStream ? null : ((MemoryStream)target).ToArray());
        }
        catch (OperationCanceledException)
        {
            // Cancelling the call's own token ends here too, with the same text.
            return HttpReply.CreateNoReplyError("timeout");
        }
        catch (Exception e)
        {
            return HttpReply.CreateNoReplyError(e.Message);
        }
    }

    public void RunCallbacks()
    {
        // The count is taken once, so replies that arrive during the callbacks wait for the next
        // call and cannot prolong this loop.
        for (int left = _replies.Count; left > 0 && _replies.TryDequeue(out var reply); left--)
            Faults.RunSafely(reply);
    }

    public void Dispose() => _client.Dispose();
}
