namespace Korvo.Desktop;

using System.Diagnostics;

/// <summary>The game server that starts and ends with the game, as a process of its own.</summary>
sealed class LocalServer : IDisposable
{
    const string Ready = "Ready at ";

    readonly Process _process;

    LocalServer(Process process, string address) => (_process, Address) = (process, address);

    public string Address { get; }

    /// <exception cref="IOException">It did not start; the message is for the player.</exception>
    public static LocalServer Start(string content, string data)
    {
        Directory.CreateDirectory(data);
        // A free port, so that several games can run side by side. Closing its input ends the server, even if the game is killed.
        var process = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Korvo.LocalServer"),
            ["--port", "0", "--attached", "--content", Path.Combine(content, "server"), "--data", Path.Combine(data, "server")])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        });
        string problem = null;
        var log = new StreamWriter(Path.Combine(data, "server.log")) { AutoFlush = true };
        process.ErrorDataReceived += (_, line) =>
        {
            if (line.Data == null) return;
            problem ??= line.Data;
            log.WriteLine(line.Data);
        };
        process.BeginErrorReadLine();
        string answer = process.StandardOutput.ReadLine();
        if (answer?.StartsWith(Ready, StringComparison.Ordinal) == true) return new(process, answer[Ready.Length..]);
        process.WaitForExit();
        throw new IOException($"The game's server did not start: {problem}");
    }

    public void Dispose()
    {
        _process.StandardInput.Close();
        if (!_process.WaitForExit(5000)) _process.Kill();
        _process.Dispose();
    }
}
