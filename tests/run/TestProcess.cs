namespace Korvo.Tests;

using System.Diagnostics;
using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Text.Json;
using Xunit.Sdk;

/// <summary>A separate process that runs one test after another. See <see cref="TestWorker"/>.</summary>
sealed class TestProcess
{
    static readonly TimeSpan StartTimeout = TimeSpan.FromMinutes(1);
    static readonly TimeSpan ExitTimeout = TimeSpan.FromSeconds(20);
    const int MaxOutputLines = 40;
    const int Sigkill = 9;
    const string TieredCompilation = "DOTNET_TieredCompilation";

    /// <summary>Save processor time when all cores run tests. Programs that a test starts get them too.</summary>
    static readonly Dictionary<string, string> Settings = new()
    {
        ["DOTNET_EnableWriteXorExecute"] = "0",
        ["DOTNET_gcConcurrent"] = "0",
        ["LP_NUM_THREADS"] = "0",
    };

    /// <summary>Useful only if there are many tests. Programs that a test starts do not get them.</summary>
    public static readonly IReadOnlyDictionary<string, string> OwnSettings = new Dictionary<string, string>
    {
        [TieredCompilation] = "0",
        ["DOTNET_GCgen0size"] = "4000000", // Read as hexadecimal: 64 MiB.
        ["DOTNET_GCLOHThreshold"] = "100000", // 1 MiB: long texts are not worth a full collection.
    };

    readonly NamedPipeServerStream _pipe;
    readonly Process _process;
    readonly StreamReader _results;
    readonly StreamWriter _requests;
    readonly Queue<string> _output = new();

    /// <param name="isLong">
    /// Whether it will run so many tests that full optimization from the start is worth it.
    /// </param>
    public TestProcess(bool isLong)
    {
        string name = $"korvo-tests-{Guid.NewGuid():N}";
        _pipe = new(name, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous);
        var start = new ProcessStartInfo(Environment.ProcessPath, [TestWorker.Option, name])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        foreach (var (setting, value) in Settings.Concat(OwnSettings))
            start.Environment[setting] = value;
        if (!isLong)
            start.Environment.Remove(TieredCompilation);
        _process = Process.Start(start);
        _process.OutputDataReceived += (_, line) => RecordOutput(line.Data);
        _process.ErrorDataReceived += (_, line) => RecordOutput(line.Data);
        _process.BeginOutputReadLine();
        _process.BeginErrorReadLine();
        using var tooLate = new CancellationTokenSource(StartTimeout);
        _pipe.WaitForConnectionAsync(tooLate.Token).Wait();
        _results = new(_pipe);
        _requests = new(_pipe) { AutoFlush = true };
    }

    /// <returns>Null if the process has ended instead.</returns>
    public TestResult Run(ITestCase test)
    {
        try
        {
            _requests.WriteLine($"{test.TestClassName} {test.UniqueID}");
            return _results.ReadLine() is { } result ? JsonSerializer.Deserialize<TestResult>(result) : null;
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>Lets the process end normally.</summary>
    /// <returns>An error, if there was one.</returns>
    public string Stop()
    {
        _pipe.Dispose();
        _process.WaitForExit(ExitTimeout);
        Kill();
        _process.WaitForExit(); // Only this also waits for the last output.
        return _process.ExitCode == 0
            ? null
            : $"The process of this test ended with exit code {_process.ExitCode}. Its last words:\n{string.Join('\n', _output)}";
    }

    /// <summary>Kills the process and everything that its tests have started, even if it has already ended.</summary>
    public void Kill()
    {
        if (OperatingSystem.IsWindows())
            _process.Kill(entireProcessTree: true);
        else
            kill(-_process.Id, Sigkill);
    }

    [DllImport("libc")]
    static extern int kill(int process, int signal);

    void RecordOutput(string line)
    {
        lock (_output)
        {
            _output.Enqueue(line);
            if (_output.Count > MaxOutputLines)
                _output.Dequeue();
        }
    }
}
