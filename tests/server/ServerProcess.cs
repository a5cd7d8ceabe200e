namespace Korvo.Tests.Server;

using System.Diagnostics;
using Korvo.Engine;

/// <summary>
/// The real server program on a free port. Its home folder is read-only, because it needs only its data folder.
/// </summary>
public sealed class ServerProcess : IDisposable
{
    readonly Process _process;

    public ServerProcess(string data, params string[] options)
    {
        _process = Process.Start(
            new ProcessStartInfo(
                SystemInfo.GetExecutablePath("Korvo.LocalServer"),
                ["--port", "0", "--data", data, "--attached", .. options]
            )
            {
                Environment = { ["HOME"] = "/dev/null", ["XDG_DATA_HOME"] = null },
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        );
        const string ready = "Ready at http://";
        string line = _process.StandardOutput.ReadLine();
        Address = line?.StartsWith(ready, StringComparison.Ordinal) == true ? line[ready.Length..] : null;
    }

    /// <summary>Null if the server did not start.</summary>
    public string Address { get; }
    public int Id => _process.Id;
    public string Errors => _process.StandardError.ReadToEnd();

    /// <summary>The most memory that the server has used so far.</summary>
    public long PeakMegabytes
    {
        get
        {
            _process.Refresh();
            return _process.PeakWorkingSet64 >> 20;
        }
    }

    /// <summary>The processor time that the server has used so far.</summary>
    public TimeSpan ProcessorTime
    {
        get
        {
            _process.Refresh();
            return _process.TotalProcessorTime;
        }
    }

    public void Kill() => _process.Kill();

    public void CloseInput() => _process.StandardInput.Close();

    public int WaitForExit()
    {
        return _process.WaitForExit(60_000)
            ? _process.ExitCode
            : throw new TimeoutException("The server did not stop.");
    }

    public void Dispose()
    {
        if (!_process.HasExited)
            _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
    }
}
