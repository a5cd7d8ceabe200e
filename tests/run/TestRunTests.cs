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
        var tests = await Find(typeof(ListExtensionsTests), typeof(LogSinkTests));
        var queue = new TestQueue(tests, new(Path.Combine(Path.GetTempPath(), "none")));
        ITestCase[] hands = [queue.TakeNext(null), queue.TakeNext(null)];
        var dealt = hands.ToList();
        Assert.NotEqual(hands[0].TestClassName, hands[1].TestClassName);
        while (hands[0] != null || hands[1] != null)
            for (int i = 0; i < hands.Length; i++)
                if (hands[i] != null && (hands[i] = queue.TakeNext(hands[i])) != null)
                    dealt.Add(hands[i]);
        Assert.Equal(tests.Select(test => test.UniqueID).Order(), dealt.Select(test => test.UniqueID).Order());
    }

    /// <summary>Uses another thread. Otherwise, xUnit would mix up the tests that it finds with this one.</summary>
    static Task<List<ITestCase>> Find(params Type[] classes) => Task.Run(() => TestWorker.DiscoverTests(classes));
}
