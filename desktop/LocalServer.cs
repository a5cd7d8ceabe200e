namespace Korvo.Desktop;

using System.ComponentModel;
using System.Diagnostics;
using Korvo.Engine;

/// <summary>
/// Runs the game's own server in a separate process, which starts and ends with the game. If the process dies, it is
/// started again at the same address, and the client reconnects.
/// </summary>
sealed class LocalServer : IDisposable
{
    const string ProgramName = "Korvo.LocalServer";
    const string ReadyMessage = "Ready at ";

    /// <summary>The game gives up after this many failed starts. Ignored once the server has been ready.</summary>
    const int MaxStartAttempts = 2;

    /// <summary>The longest time for a start, even with a slow disk. After that, the process is killed.</summary>
    static readonly TimeSpan StartTimeout = TimeSpan.FromMinutes(1);

    /// <summary>The pause before the server is started again.</summary>
    static readonly TimeSpan RestartDelay = TimeSpan.FromSeconds(0.5);

    /// <summary>The longest pause. Each failed start doubles the pause, which keeps the processor free.</summary>
    static readonly TimeSpan MaxRestartDelay = TimeSpan.FromSeconds(8);

    static readonly TimeSpan ExitTimeout = TimeSpan.FromSeconds(5);

    readonly string _data;
    readonly string _processFile;
    readonly bool _isTestRealm;
    readonly bool _hasTutorial;
    readonly TextLog _log;
    readonly TaskCompletionSource<string> _address = new();
    readonly CancellationTokenSource _stop = new();
    readonly Task _supervisor;

    /// <summary>Starts the server in the background, so that the window can open meanwhile.</summary>
    public LocalServer(string content, string data, bool isTestRealm = false, bool hasTutorial = true)
    {
        ContentFolder = Path.Combine(content, "server");
        _data = Path.Combine(data, "server");
        _processFile = Path.Combine(data, "server.process");
        _isTestRealm = isTestRealm;
        _hasTutorial = hasTutorial;
        _log = new(Path.Combine(data, "server.log"));
        _supervisor = Task.Run(KeepRunning)
            .ContinueWith(keeping =>
            {
                // Passes the error on, because WaitForAddress would otherwise wait for ever.
                if (keeping.IsFaulted)
                    _address.TrySetException(keeping.Exception.InnerException);
            });
        // Also ends the server if the window cannot open. The program then exits without calling Dispose.
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Dispose();
    }

    /// <summary>The content that the server offers to clients.</summary>
    public string ContentFolder { get; }

    /// <summary>The id of the last server process that was ready.</summary>
    public int ProcessId { get; private set; }

    /// <summary>Whether the server is ready, or the game has given up starting it.</summary>
    public bool HasStartedOrFailed => _address.Task.IsCompleted;

    /// <summary>Waits until the server is ready, and returns its address.</summary>
    /// <exception cref="IOException">The server did not start. The message is meant for the player.</exception>
    public string WaitForAddress() => _address.Task.GetAwaiter().GetResult();

    public void Dispose()
    {
        _stop.Cancel();
        _supervisor.Wait();
        _log.Dispose();
    }

    async Task KeepRunning()
    {
        KillPreviousProcess();
        var pause = RestartDelay;
        for (int tries = 1; ; tries++)
        {
            // The first start uses any free port, so that several games can run at the same time.
            bool hasAddress = _address.Task.IsCompletedSuccessfully;
            int port = hasAddress ? new Uri(_address.Task.Result).Port : 0;
            string startProblem = await RunProcess(port);

            bool wasEverReady = _address.Task.IsCompletedSuccessfully;
            if (!wasEverReady && tries == MaxStartAttempts)
            {
                _address.TrySetException(new IOException($"The game's server didn't start: {startProblem}"));
                return;
            }

            bool hasStarted = startProblem == null;
            pause = hasStarted ? RestartDelay : TimeSpan.FromTicks(Math.Min(2 * pause.Ticks, MaxRestartDelay.Ticks));
            await Task.Delay(pause, _stop.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (_stop.IsCancellationRequested)
                return;
            _log.WriteLine("The server stopped and is being restarted.");
        }
    }

    /// <summary>
    /// Kills the server of the last game if it still runs. A server ends by itself, even if its game is killed, but one
    /// that hangs would block the saved games.
    /// </summary>
    void KillPreviousProcess()
    {
        try
        {
            if (!File.Exists(_processFile))
                return;

            string[] idAndFolder = File.ReadAllText(_processFile).Split(' ', 2);
            // In a copied folder, the file still names the server of the original game, which must keep running.
            bool isOwnServer = idAndFolder.Length == 2 && idAndFolder[1] == _data;
            if (!isOwnServer || !int.TryParse(idAndFolder[0], out int id))
                return;

            // By now, the id can belong to another process, which must not be killed. That process has started later.
            var latestStart = File.GetLastWriteTime(_processFile).AddSeconds(1);
            foreach (var last in Process.GetProcessesByName(ProgramName))
                if (last.Id == id && last.StartTime < latestStart)
                {
                    last.Kill();
                    last.WaitForExit(ExitTimeout);
                }
        }
        catch (Exception e) when (e is IOException or InvalidOperationException or Win32Exception) { } // ended already
    }

    /// <summary>Runs the server until its process ends. Returns why it was never ready, or null if it was.</summary>
    async Task<string> RunProcess(int port)
    {
        using var process = new Process();
        process.StartInfo = new(
            SystemInfo.GetExecutablePath(ProgramName),
            ["--port", $"{port}", "--attached", "--content", ContentFolder, "--data", _data]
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
                _log.WriteLine(line.Data);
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
        WriteProcessFile($"{process.Id} {_data}");

        // The server ends when its input is closed. That also happens if the game is killed.
        bool isReady = false;
        using var stop = _stop.Token.Register(() =>
        {
            process.StandardInput.Close();
            // A server that is not ready yet has nothing to save, so it is killed at once.
            if (!isReady || !process.WaitForExit(ExitTimeout))
                process.Kill();
        });
        var answer = process.StandardOutput.ReadLineAsync();
        if (await Task.WhenAny(answer, Task.Delay(StartTimeout)) != answer)
        {
            firstWords ??= "it didn't answer.";
            process.Kill();
        }
        isReady = (await answer)?.StartsWith(ReadyMessage, StringComparison.Ordinal) == true;
        if (isReady)
        {
            ProcessId = process.Id;
            _address.TrySetResult(answer.Result[ReadyMessage.Length..]);
        }
        await process.WaitForExitAsync();
        WriteProcessFile("");
        return isReady ? null : firstWords ?? "it gave no reason.";
    }

    /// <summary>Stores for <see cref="KillPreviousProcess"/> which process runs. Errors like a full disk are ignored.</summary>
    void WriteProcessFile(string processInfo)
    {
        try
        {
            File.WriteAllText(_processFile, processInfo);
        }
        catch (IOException) { }
    }
}
