namespace Korvo.Tests;

using System.Diagnostics;
using System.IO.Pipes;
using System.Text.Json;
using Xunit.Sdk;

/// <summary>A process of its own that runs one test after another, see <see cref="TestServant"/>.</summary>
sealed class TestProcess
{
    static readonly TimeSpan LongestStart = TimeSpan.FromMinutes(1),
        LongestEnd = TimeSpan.FromSeconds(20);
    const int LastWords = 40;

    readonly NamedPipeServerStream _pipe;
    readonly Process _process;
    readonly StreamReader _results;
    readonly StreamWriter _orders;
    readonly Queue<string> _output = new();

    public TestProcess()
    {
        string name = $"korvo-tests-{Guid.NewGuid():N}";
        _pipe = new(name, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous);
        _process = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath, [TestServant.Option, name])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
                Environment =
                {
                    // No process lives so long that compiling anything twice would pay.
                    ["DOTNET_TieredCompilation"] = "0",
                    ["DOTNET_EnableWriteXorExecute"] = "0",
                    // All cores are busy with other tests: threads for drawing only wait for each other.
                    ["LP_NUM_THREADS"] = "0",
                },
            }
        );
        _process.OutputDataReceived += (_, line) => Hear(line.Data);
        _process.ErrorDataReceived += (_, line) => Hear(line.Data);
        _process.BeginOutputReadLine();
        _process.BeginErrorReadLine();
        using var tooLate = new CancellationTokenSource(LongestStart);
        _pipe.WaitForConnectionAsync(tooLate.Token).Wait();
        _results = new(_pipe);
        _orders = new(_pipe) { AutoFlush = true };
    }

    /// <returns>Null if the process has ended instead.</returns>
    public TestResult Run(ITestCase test)
    {
        try
        {
            _orders.WriteLine($"{test.TestClassName} {test.UniqueID}");
            return _results.ReadLine() is { } result ? JsonSerializer.Deserialize<TestResult>(result) : null;
        }
        catch (IOException)
        {
            return null;
        }
    }

    /// <summary>Lets it end as every program does.</summary>
    /// <returns>What went wrong with it, if anything.</returns>
    public string End()
    {
        _pipe.Dispose();
        if (!_process.WaitForExit(LongestEnd))
            Kill();
        _process.WaitForExit(); // Only this waits for its last words too.
        return _process.ExitCode == 0
            ? null
            : $"The process of this test ended with exit code {_process.ExitCode}. Its last words:\n{string.Join('\n', _output)}";
    }

    /// <summary>Ends it with all that its tests have started.</summary>
    public void Kill() => _process.Kill(entireProcessTree: true);

    void Hear(string line)
    {
        lock (_output)
        {
            _output.Enqueue(line);
            if (_output.Count > LastWords)
                _output.Dequeue();
        }
    }
}
