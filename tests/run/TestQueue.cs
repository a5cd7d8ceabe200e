namespace Korvo.Tests;

using Xunit.Sdk;

/// <summary>
/// The tests that have not started yet. Each process takes one at a time, so that all of them work until the end. A
/// process first finishes its current class, because it has already compiled and loaded what the class needs.
/// </summary>
sealed class TestQueue
{
    sealed class ClassQueue(IEnumerable<(ITestCase Test, double Seconds)> tests)
    {
        readonly Queue<(ITestCase Test, double Seconds)> _tests = new(tests.OrderByDescending(test => test.Seconds));

        public double Seconds { get; private set; } = tests.Sum(test => test.Seconds);
        public int Processes { get; set; }
        public bool IsEmpty => _tests.Count == 0;

        public ITestCase Take()
        {
            var (test, seconds) = _tests.Dequeue();
            Seconds -= seconds;
            return test;
        }
    }

    readonly Dictionary<string, ClassQueue> _classes;

    public TestQueue(IEnumerable<ITestCase> tests, TestTimes times) =>
        _classes = tests
            .GroupBy(test => test.TestClassName)
            .ToDictionary(group => group.Key, group => new ClassQueue([.. group.Select(test => (test, times[test]))]));

    /// <param name="previous">The test that the same process has run before, if any.</param>
    /// <returns>Null if no test is left.</returns>
    public ITestCase TakeNext(ITestCase previous)
    {
        lock (_classes)
        {
            if (previous != null && _classes.TryGetValue(previous.TestClassName, out var same))
            {
                if (!same.IsEmpty)
                    return same.Take();
                same.Processes--;
            }
            var longest = _classes
                .Values.Where(share => !share.IsEmpty)
                .MaxBy(share => share.Seconds / (share.Processes + 1));
            if (longest == null)
                return null;
            longest.Processes++;
            return longest.Take();
        }
    }
}
