namespace Korvo.LocalServer;

/// <summary>
/// The server's log. Errors and warnings have separate limits, so that clients cannot fill it with warnings or hide the
/// server's own errors.
/// </summary>
sealed class ServerLog(TimeProvider time, Action<string> write)
{
    const int MaxLinesPerMinute = 20;

    RateLimit _errorLimit;
    RateLimit _warningLimit;

    /// <summary>Logs a fault of the server itself.</summary>
    public void Error(string line) => Write(ref _errorLimit, line);

    /// <summary>Logs an invalid message or request of a client.</summary>
    public void Warn(string line) => Write(ref _warningLimit, line);

    void Write(ref RateLimit limit, string line)
    {
        var now = time.GetUtcNow();
        if (now >= limit.WindowEnd)
            limit = new() { WindowEnd = now.AddMinutes(1) };
        limit.LineCount++;
        if (limit.LineCount <= MaxLinesPerMinute)
            write(line);
        else if (limit.LineCount == MaxLinesPerMinute + 1)
            write("Further messages are skipped for a minute.");
    }

    struct RateLimit
    {
        public DateTimeOffset WindowEnd;
        public long LineCount;
    }
}
