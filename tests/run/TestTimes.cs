namespace Korvo.Tests;

using System.Globalization;
using Xunit.Sdk;

/// <summary>How long each test took in its last run. The file is readable, with the slowest tests first.</summary>
sealed class TestTimes(string path)
{
    readonly Dictionary<string, double> _seconds = Read(path);

    /// <summary>
    /// Without a saved time, tests that are marked as slow count as much longer, so that none of them starts last.
    /// </summary>
    public double this[ITestCase test]
    {
        get => _seconds.GetValueOrDefault(test.TestCaseDisplayName, test.Traits.ContainsKey("Takes") ? 300 : 1);
        set => _seconds[test.TestCaseDisplayName] = value;
    }

    public void Write()
    {
        File.WriteAllLines(
            path + ".new",
            _seconds
                .OrderByDescending(test => test.Value)
                .Select(test => FormattableString.Invariant($"{test.Value:0.000} {test.Key}"))
        );
        File.Move(path + ".new", path, true);
    }

    static Dictionary<string, double> Read(string path) =>
        !File.Exists(path)
            ? []
            : File.ReadLines(path)
                .Select(line => line.Split(' ', 2))
                .ToDictionary(line => line[1], line => double.Parse(line[0], CultureInfo.InvariantCulture));
}
