namespace Korvo.Tests;

using Korvo.Tests.Core;
using Korvo.Tests.Logging;
using Xunit.Sdk;

/// <summary>The runner must not lose any test.</summary>
public sealed class TestRunTests
{
    [Fact]
    public async Task A_test_process_that_dies_reports_its_exit_code()
    {
        var test = (await Find(typeof(ListExtensionsTests)))[0];
        var process = new TestProcess(isLong: false);
        Assert.Equal(1, process.Run(test).Passed);
        process.Kill();
        Assert.Null(process.Run(test));
        Assert.Contains($"exit code {(OperatingSystem.IsWindows() ? -1 : 137)}", process.Stop());
    }

    [Fact]
    public async Task Each_test_runs_once_and_classes_are_split_only_at_the_end()
    {
        // The second class has more tests, so the process that starts with the first one must help in the end.
        var tests = await Find(typeof(ListExtensionsTests), typeof(LogTriggerTests));
        var queue = new TestQueue(tests, new(Path.Combine(Path.GetTempPath(), "none")));

        // Two processes take turns. Each starts with its own class.
        List<ITestCase> started = [queue.TakeNext(null), queue.TakeNext(null)];
        Assert.NotEqual(started[0].TestClassName, started[1].TestClassName);
        var running = new Queue<ITestCase>(started);
        while (running.TryDequeue(out var previous))
        {
            var next = queue.TakeNext(previous);
            if (next == null)
                continue;

            // A process leaves its class only if none of its tests is left.
            if (next.TestClassName != previous.TestClassName)
                Assert.DoesNotContain(tests.Except(started), test => test.TestClassName == previous.TestClassName);
            started.Add(next);
            running.Enqueue(next);
        }
        Assert.Equal(tests.Select(test => test.UniqueID).Order(), started.Select(test => test.UniqueID).Order());
    }

    /// <summary>Uses another thread. Otherwise, xUnit would mix up the tests that it finds with this one.</summary>
    static Task<List<ITestCase>> Find(params Type[] classes) => Task.Run(() => TestWorker.DiscoverTests(classes));
}
