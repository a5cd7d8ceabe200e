namespace Korvo.Tests;

using System.Globalization;
using Xunit.Sdk;

/// <summary>How long each test took when it last ran, in a file that can be read: the slowest stand first.</summary>
sealed class TestTimes(string path)
{
    readonly Dictionary<string, double> _seconds = Read(path);

    /// <summary>
    /// On a fresh clone, the few tests that take much longer than others say so themselves, so that none of them is left
    /// for the end.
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
