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
    public async Task Each_test_runs_once_and_a_process_helps_with_another_class_only_after_its_own()
    {
        var smallClass = (await Find(typeof(ListExtensionsTests)))[..4];
        var largeClass = (await Find(typeof(LogTriggerTests)))[..7];
        var noSavedTimes = new TestTimes("no such file"); // All tests count as equally long.
        var queue = new TestQueue([.. smallClass, .. largeClass], noSavedTimes);

        // Two processes take turns.
        List<ITestCase> first = [];
        List<ITestCase> second = [];
        while (queue.TakeNext(first.LastOrDefault()) is { } test)
        {
            first.Add(test);
            if (queue.TakeNext(second.LastOrDefault()) is { } other)
                second.Add(other);
        }

        // The first process starts with the large class, because it takes longer. After four turns, the small class is
        // finished, and the second process helps.
        Assert.Equal([.. smallClass, largeClass[5]], second);
        Assert.Equal([.. largeClass[..5], largeClass[6]], first);
    }

    /// <summary>Uses another thread. Otherwise, xUnit would mix up the tests that it finds with this one.</summary>
    static Task<List<ITestCase>> Find(params Type[] classes) => Task.Run(() => TestWorker.DiscoverTests(classes));
}
