/*
 * Spreads the discovered tests over several worker processes and turns their answers into console
 * lines and an exit code. Run filters the tests, puts them into one shared queue and starts a
 * thread per process; there, RunTests takes a test, waits for its result and takes the next. The
 * threads, the progress timer and the signal handler share the counters and the list of finished
 * tests, with that list as their lock. The measured times are saved at the end, because the next
 * run plans with them.
 */
namespace Korvo.Tests;

using System.Diagnostics;
using System.Runtime.InteropServices;
using Xunit.Runner.InProc.SystemConsole;
using Xunit.Sdk;

/// <summary>
/// Runs tests in as many processes as the machine can hold, because only one client can run in each. Reports the
/// results.
/// </summary>
/// <param name="choice">xUnit's filters. Without any, all tests run.</param>
sealed class TestRun(string[] choice)
{
    const double MinSecondsPerProcess = 10;
    const long MemoryPerProcess = 2L << 30;
    const int ListedSlowTests = 10;
    static readonly TimeSpan ProgressInterval = TimeSpan.FromSeconds(15);

    readonly Stopwatch _watch = Stopwatch.StartNew();
    readonly TestTimes _times = new(Path.Combine(Path.GetDirectoryName(BuiltContent.Folder), "test-times.txt"));
    readonly List<TestProcess> _processes = [];
    readonly List<ITestCase> _finishedTests = [];
    int _passed;
    int _failed;

    public async Task<int> Run()
    {
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

        var commandLine = new CommandLine(new(Console.In, Console.Out), typeof(TestRun).Assembly, choice, []);
        var filters = commandLine.Parse().Configuration.Filters;
        var tests = TestWorker
            .DiscoverTests()
            .FindAll(test => !test.Explicit && filters.Filter(nameof(Korvo.Tests), test));
        var queue = new TestQueue(tests, _times);

        // Memory counts in whole units of 2 GiB: with 16 processors and 15 GiB, there is room for
        // 7 processes.
        double room = Math.Min(
            Environment.ProcessorCount,
            GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / MemoryPerProcess
        );
        // One process per 10 s of expected work: 75 s give 7 processes if there is room. At least
        // one starts, even without tests or on a machine with less than 2 GiB.
        int processes = (int)Math.Clamp(tests.Sum(test => _times[test]) / MinSecondsPerProcess, 1, Math.Max(room, 1));
        using (new Timer(_ => ReportProgress(tests.Count), null, ProgressInterval, ProgressInterval))
            await Task.WhenAll(
                Enumerable
                    .Range(0, processes)
                    .Select(_ => Task.Factory.StartNew(() => RunTests(queue), TaskCreationOptions.LongRunning))
            );

        if (tests.Count == 0)
            ReportFailure("No test matches these filters.");
        // Tests can be missing if a thread has ended with an exception. However many they are,
        // this adds a single failure, which is enough for exit code 1.
        if (_finishedTests.Count < tests.Count)
            ReportFailure($"{tests.Count - _finishedTests.Count} tests were not run.");
        _times.Write();
        if (choice.Length == 0)
        {
            Console.WriteLine("The slowest:");
            foreach (var test in _finishedTests.OrderByDescending(test => _times[test]).Take(ListedSlowTests))
                Console.WriteLine(FormatLine(test));
        }
        Console.WriteLine($"{_passed} passed, {_failed} failed");
        return _failed == 0 ? 0 : 1;
    }

    /// <summary>Runs tests in a process. If it crashes, a new process runs the remaining tests.</summary>
    void RunTests(TestQueue queue)
    {
        TestProcess process = null;
        try
        {
            var test = queue.TakeNext(null);
            while (test != null)
            {
                process ??= StartProcess();
                if (process.Run(test) is { } result)
                    ReportResult(test, result);
                else
                {
                    // No result means that the process is gone. The test counts as failed and is
                    // not repeated, and its 0 seconds say that nothing was measured. The next test
                    // starts a new process.
                    string trouble = process.Stop() ?? "The test has ended its process.";
                    ReportResult(test, new(0, [$"{test.TestCaseDisplayName}\n{trouble}"], 0));
                    process = null;
                }
                // The previous test tells the queue which class this process should continue with.
                test = queue.TakeNext(test);
            }
            if (process?.Stop() is { } lateTrouble)
                ReportFailure(lateTrouble);
        }
        catch (Exception e)
        {
            ReportFailure(e.ToString());
        }
    }

    TestProcess StartProcess()
    {
        var process = new TestProcess(isLong: choice.Length == 0);
        lock (_processes)
            _processes.Add(process);
        return process;
    }

    /// <summary>
    /// Keeps the lock until the program exits, so that a thread whose process was killed here waits
    /// in ReportResult instead of printing a false failure. The exit code is 128 plus the number of
    /// the signal: 130 for SIGINT, 143 for SIGTERM.
    /// </summary>
    void Stop(PosixSignalContext signal)
    {
        Monitor.Enter(_finishedTests); // Failures from now on do not count.
        lock (_processes)
            _processes.ForEach(process => process.Kill());
        Environment.Exit(128 + (signal.Signal == PosixSignal.SIGINT ? 2 : 15));
    }

    // ---- reports ----

    void ReportResult(ITestCase test, TestResult result)
    {
        lock (_finishedTests)
        {
            if (result.Seconds > 0) // A test that has ended its process keeps its last known time.
                _times[test] = result.Seconds;
            _finishedTests.Add(test);
            _passed += result.Passed;
            if (choice.Length > 0 && result.Failures.Count == 0)
                Console.WriteLine(FormatLine(test));
        }
        // One test case can bring several failures, and _failed counts these, not the cases.
        foreach (string failure in result.Failures)
            ReportFailure(failure);
    }

    void ReportFailure(string failure)
    {
        lock (_finishedTests)
        {
            _failed++;
            Console.WriteLine($"\nFAILED: {failure}\n");
        }
    }

    void ReportProgress(int total)
    {
        lock (_finishedTests)
            Console.WriteLine($"{_watch.Elapsed:m\\:ss}  {_finishedTests.Count} of {total} tests, {_failed} failed");
    }

    string FormatLine(ITestCase test) => $"{_times[test], 7:0.0} s  {test.TestCaseDisplayName}";
}
