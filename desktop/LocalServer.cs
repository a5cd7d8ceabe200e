namespace Korvo.Desktop;

using System.ComponentModel;
using System.Diagnostics;
using Korvo.Engine;

/// <summary>
/// The game server that starts and ends with the game, as a process of its own. If it dies it is started again at the
/// same address, where the client finds it as it would find any server that comes back.
/// </summary>
sealed class LocalServer : IDisposable
{
    const string Program = "Korvo.LocalServer";
    const string Ready = "Ready at ";

    /// <summary>In a row, before the game gives up. A server that has listened once is started again for ever.</summary>
    const int FirstTries = 2;

    /// <summary>On a slow disk and beside a scanner for viruses. Whoever needs longer to listen hangs.</summary>
    static readonly TimeSpan TimeToListen = TimeSpan.FromMinutes(1);

    /// <summary>Before a new start.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(0.5);

    /// <summary>
    /// A server that cannot run waits longer and longer, up to this, so that it does not keep the machine busy.
    /// </summary>
    static readonly TimeSpan LongestPause = TimeSpan.FromSeconds(8);

    static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(5);

    readonly string _content;
    readonly string _data;
    readonly string _trace;
    readonly bool _isTestRealm;
    readonly bool _hasTutorial;
    readonly TextLog _log;
    readonly TaskCompletionSource<string> _address = new();
    readonly CancellationTokenSource _end = new();
    readonly Task _keeping;

    /// <summary>Returns at once: the window can open while the server starts.</summary>
    public LocalServer(string content, string data, bool isTestRealm = false, bool hasTutorial = true)
    {
        _content = Path.Combine(content, "server");
        _data = Path.Combine(data, "server");
        _trace = Path.Combine(data, "server.process");
        _isTestRealm = isTestRealm;
        _hasTutorial = hasTutorial;
        _log = new(Path.Combine(data, "server.log"));
        _keeping = Task.Run(KeepRunning)
            .ContinueWith(keeping =>
            {
                // Nobody waits in vain, whatever has broken.
                if (keeping.IsFaulted)
                    _address.TrySetException(keeping.Exception.InnerException);
            });
        // A window that cannot open ends the program on the spot.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Dispose();
    }

    /// <summary>The process of the last server that has listened.</summary>
    public int ProcessId { get; private set; }

    /// <summary>The server listens, or the game has given it up.</summary>
    public bool IsDecided => _address.Task.IsCompleted;

    /// <summary>Waits until the server listens.</summary>
    /// <exception cref="IOException">It did not start; the message is for the player.</exception>
    public string AwaitAddress() => _address.Task.GetAwaiter().GetResult();

    public void Dispose()
    {
        _end.Cancel();
        _keeping.Wait();
        _log.Dispose();
    }

    async Task KeepRunning()
    {
        EndLast();
        var pause = Pause;
        for (int tries = 1; ; tries++)
        {
            // A free port at first, so that several games can run side by side.
            string problem = await Run(_address.Task.IsCompletedSuccessfully ? new Uri(AwaitAddress()).Port : 0);
            if (tries == FirstTries)
                _address.TrySetException(new IOException($"The game's server didn't start: {problem}"));
            if (_address.Task.IsFaulted)
                return;
            pause = problem == null ? Pause : TimeSpan.FromTicks(Math.Min(2 * pause.Ticks, LongestPause.Ticks));
            await Task.Delay(pause, _end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (_end.IsCancellationRequested)
                return;
            _log.Write("The server stopped and is being restarted.");
        }
    }

    /// <summary>
    /// A server whose game was killed ends by itself, unless it hangs. Then it would keep this one off the saved games.
    /// </summary>
    void EndLast()
    {
        try
        {
            // In a folder that was copied, it names the server of another game.
            if (
                !File.Exists(_trace)
                || File.ReadAllText(_trace).Split(' ', 2) is not [var number, var folder]
                || folder != _data
                || !int.TryParse(number, out int id)
            )
                return;
            // A program that has got its number since then is younger.
            var latestStart = File.GetLastWriteTime(_trace).AddSeconds(1);
            foreach (var last in Process.GetProcessesByName(Program))
                if (last.Id == id && last.StartTime < latestStart)
                {
                    last.Kill();
                    last.WaitForExit(TimeToEnd);
                }
        }
        catch (Exception e) when (e is IOException or InvalidOperationException or Win32Exception) { } // it has just ended
    }

    /// <summary>One life of the server. Returns why it did not get as far as listening, or null.</summary>
    async Task<string> Run(int port)
    {
        using var process = new Process();
        process.StartInfo = new(
            Machine.FileOf(Program),
            ["--port", $"{port}", "--attached", "--content", _content, "--data", _data]
        )
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true, // Windows would show a console for it
        };
        if (_isTestRealm)
            process.StartInfo.ArgumentList.Add("--test-realm");
        if (!_hasTutorial)
            process.StartInfo.ArgumentList.Add("--no-tutorial");
        string firstWords = null;
        process.ErrorDataReceived += (_, line) =>
        {
            firstWords ??= line.Data;
            if (line.Data != null)
                _log.Write(line.Data);
        };
        try
        {
            process.Start();
        }
        catch (Win32Exception e)
        {
            return e.Message;
        }
        process.BeginErrorReadLine();
        WriteTrace($"{process.Id} {_data}");

        // Closing its input ends the server, even if the game is killed.
        bool isReady = false;
        using var stop = _end.Token.Register(() =>
        {
            process.StandardInput.Close();
            // Before it listens, it has nothing to bring to an end.
            if (!isReady || !process.WaitForExit(TimeToEnd))
                process.Kill();
        });
        var answer = process.StandardOutput.ReadLineAsync();
        if (await Task.WhenAny(answer, Task.Delay(TimeToListen)) != answer)
        {
            firstWords ??= "it didn't answer.";
            process.Kill();
        }
        isReady = (await answer)?.StartsWith(Ready, StringComparison.Ordinal) == true;
        if (isReady)
        {
            ProcessId = process.Id;
            _address.TrySetResult(answer.Result[Ready.Length..]);
        }
        await process.WaitForExitAsync();
        WriteTrace("");
        return isReady ? null : firstWords ?? "it gave no reason.";
    }

    /// <summary>Notes for <see cref="EndLast"/> which process runs. A full disk does not stop the game.</summary>
    void WriteTrace(string running)
    {
        try
        {
            File.WriteAllText(_trace, running);
        }
        catch (IOException) { }
    }
}
