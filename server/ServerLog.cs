namespace Korvo.LocalServer;

/// <summary>
/// The server's log. Nobody can fill it, and the nonsense of clients cannot crowd out the server's own faults.
/// </summary>
sealed class ServerLog(TimeProvider time, Action<string> write)
{
    const int LinesPerMinute = 20;

    Allowance _faults;
    Allowance _complaints;

    /// <summary>Writes down a fault of the server itself.</summary>
    public void Error(string line) => Write(ref _faults, line);

    /// <summary>Writes down what a client has done wrong.</summary>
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
