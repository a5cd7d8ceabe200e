namespace Korvo.LocalServer;

/// <summary>
/// The server's log. Errors and warnings have separate limits, so that clients cannot fill it with warnings or hide the
/// server's own errors.
/// </summary>
sealed class ServerLog(TimeProvider time, Action<string> write)
{
    const int LinesPerMinute = 20;

    Allowance _faults;
    Allowance _complaints;

    /// <summary>Logs a fault of the server itself.</summary>
    public void Error(string line) => Write(ref _faults, line);

    /// <summary>Logs an invalid message or request of a client.</summary>
    public void Warn(string line) => Write(ref _complaints, line);

    void Write(ref Allowance allowance, string line)
    {
        var now = time.GetUtcNow();
        if (now >= allowance.Until)
            allowance = new() { Until = now.AddMinutes(1) };
        allowance.Lines++;
        if (allowance.Lines <= LinesPerMinute)
            write(line);
        else if (allowance.Lines == LinesPerMinute + 1)
            write("More of this kind is left out for a minute.");
    }

    struct Allowance
    {
        public DateTimeOffset Until;
        public long Lines;
    }
}
