namespace Korvo.Tests;

using System.Diagnostics;
using System.IO.Pipes;
using System.Reflection;
using System.Runtime.InteropServices;
using System.Text.Json;
using Xunit.Runner.Common;
using Xunit.Sdk;
using Xunit.v3;

/// <summary>The result of a test, or of all tests that a single set of data has created.</summary>
sealed record TestResult(int Passed, IReadOnlyList<string> Failures, double Seconds);

/// <summary>
/// The other side of a <see cref="TestProcess"/>: runs the tests that it receives, until the pipe is closed.
/// </summary>
sealed class TestWorker
{
    public const string Option = "--tests-from";

    static readonly Assembly Tests = typeof(TestWorker).Assembly;

    /// <summary>Each row of data is a separate test case, so that several processes can share a long table.</summary>
    static readonly TestAssemblyConfiguration Configuration = new() { PreEnumerateTheories = true };

    readonly XunitTestFrameworkExecutor _executor = (XunitTestFrameworkExecutor)
        new XunitTestFramework().GetExecutor(Tests);
    readonly Dictionary<string, ILookup<string, ITestCase>> _cases = [];

    /// <remarks>All tests run on this thread, because windows require a single one.</remarks>
    public static int Run(string pipeName)
    {
        if (!OperatingSystem.IsWindows())
            setpgid(0, 0); // Groups everything that the tests start, so that all of it can be ended at once.
        foreach (string setting in TestProcess.OwnSettings.Keys)
            Environment.SetEnvironmentVariable(setting, null);
        Directory.SetCurrentDirectory(AppContext.BaseDirectory);
        using var pipe = new NamedPipeClientStream(pipeName);
        pipe.Connect();
        using var orders = new StreamReader(pipe);
        // Never disposed: on Windows, a writer fails if its pipe was closed before.
        var results = new StreamWriter(pipe) { AutoFlush = true };
        var servant = new TestWorker();
        while (orders.ReadLine() is { } order)
        {
            string[] words = order.Split(' ');
            results.WriteLine(JsonSerializer.Serialize(servant.Run(words[0], words[1])));
        }
        return 0;
    }

    [DllImport("libc")]
    static extern int setpgid(int process, int group);

    /// <param name="classes">Null for all.</param>
    public static List<ITestCase> DiscoverTests(Type[] classes = null)
    {
        var found = new List<ITestCase>();
        TestContext.SetForInitialization(null, false, false);
        new XunitTestFramework()
            .GetDiscoverer(Tests)
            .Find(
                test =>
                {
                    found.Add(test);
                    return new(true);
                },
                TestFrameworkOptions.ForDiscovery(Configuration),
                classes
            )
            .AsTask()
            .Wait();
        return found;
    }

    TestResult Run(string className, string id)
    {
        if (!_cases.TryGetValue(className, out var ofClass))
        {
            ofClass = DiscoverTests([Tests.GetType(className)]).ToLookup(test => test.UniqueID);
            _cases[className] = ofClass;
        }
        TestContext.SetForInitialization(null, false, false);
        var watch = Stopwatch.StartNew();
        var notes = new ResultSink();
        _executor
            .RunTestCases(
                [.. ofClass[id].Cast<IXunitTestCase>()],
                notes,
                TestFrameworkOptions.ForExecution(Configuration),
                CancellationToken.None
            )
            .AsTask()
            .Wait();
        return new(notes.Passed, notes.Failures, watch.Elapsed.TotalSeconds);
    }

    /// <summary>Collects the results of the tests.</summary>
    sealed class ResultSink : IMessageSink
    {
        string _name;

        public int Passed { get; private set; }
        public List<string> Failures { get; } = [];

        public bool OnMessage(IMessageSinkMessage message)
        {
            if (message is ITestStarting starting)
                _name = starting.TestDisplayName;
            if (message is ITestPassed)
                Passed++;
            // Errors outside the tests, such as in the disposal of their class, also count as failed tests.
            if (message is IErrorMetadata error)
                Failures.Add(
                    $"""
                    {_name}
                    {ExceptionUtility.CombineMessages(error)}
                    {ExceptionUtility.CombineStackTraces(error)}
                    {(message as ITestResultMessage)?.Output}
                    """.TrimEnd()
                );
            return true;
        }
    }
}
