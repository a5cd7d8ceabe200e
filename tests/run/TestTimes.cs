namespace Korvo.Tests;

using System.Globalization;
using Xunit.Sdk;

/// <summary>How long each test took when it last ran, in a file that can be read: the slowest stand first.</summary>
sealed class TestTimes(string path)
{
    /// <summary>What a new test is thought to take, in seconds.</summary>
    const double Guess = 1;

    readonly Dictionary<string, double> _seconds = Read(path);

    public double this[ITestCase test]
    {
        get => _seconds.GetValueOrDefault(test.TestCaseDisplayName, Guess);
        set => _seconds[test.TestCaseDisplayName] = value;
    }

    public void Write() =>
        File.WriteAllLines(
            path,
            _seconds
                .OrderByDescending(test => test.Value)
                .Select(test => FormattableString.Invariant($"{test.Value:0.000} {test.Key}"))
        );

    static Dictionary<string, double> Read(string path) =>
        !File.Exists(path)
            ? []
            : File.ReadLines(path)
                .Select(line => line.Split(' ', 2))
                .ToDictionary(line => line[1], line => double.Parse(line[0], CultureInfo.InvariantCulture));
}
