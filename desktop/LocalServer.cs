namespace Korvo.Desktop;

using System.Diagnostics;
using Korvo.Engine;

/// <summary>
/// The game server that starts and ends with the game, as a process of its own. If it dies it is started again at the
/// same address, where the client finds it as it would find any server that comes back.
/// </summary>
sealed class LocalServer : IDisposable
{
    const string Ready = "Ready at ";

    /// <summary>Before a new start.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(0.5);

    /// <summary>
    /// A server that cannot run waits longer and longer, up to this, so that it does not keep the machine busy.
    /// </summary>
    static readonly TimeSpan LongestPause = TimeSpan.FromSeconds(8);

    static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(5);

    readonly string _content;
    readonly string _data;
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
        _isTestRealm = isTestRealm;
        _hasTutorial = hasTutorial;
        _log = new(Path.Combine(data, "server.log"));
        _keeping = Task.Run(KeepRunning);
        // A window that cannot open ends the program on the spot.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Dispose();
    }

    /// <summary>The process of the last server that has listened.</summary>
    public int ProcessId { get; private set; }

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
        // A free port at first, so that several games can run side by side.
        string problem = await Run(port: 0);
        if (_address.TrySetException(new IOException($"The game's server did not start: {problem}")))
            return;
        var pause = Pause;
        while (true)
        {
            await Task.Delay(pause, _end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (_end.IsCancellationRequested)
                return;
            _log.Write("The server has ended and is started again.");
            problem = await Run(new Uri(AwaitAddress()).Port);
            pause = problem == null ? Pause : TimeSpan.FromTicks(Math.Min(2 * pause.Ticks, LongestPause.Ticks));
        }
    }

    /// <summary>One life of the server. Returns why it did not get as far as listening, or null.</summary>
    async Task<string> Run(int port)
    {
        using var process = new Process();
        process.StartInfo = new(
            Machine.FileOf("Korvo.LocalServer"),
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
        catch (System.ComponentModel.Win32Exception e)
        {
            return e.Message;
        }
        process.BeginErrorReadLine();

        // Closing its input ends the server, even if the game is killed.
        using var stop = _end.Token.Register(() =>
        {
            process.StandardInput.Close();
            if (!process.WaitForExit(TimeToEnd))
                process.Kill();
        });
        string answer = await process.StandardOutput.ReadLineAsync();
        bool isReady = answer?.StartsWith(Ready, StringComparison.Ordinal) == true;
        if (isReady)
        {
            ProcessId = process.Id;
            _address.TrySetResult(answer[Ready.Length..]);
        }
        await process.WaitForExitAsync();
        return isReady ? null : firstWords ?? "it gave no reason.";
    }
}
