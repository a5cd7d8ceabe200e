namespace Korvo.Tests;

using System.Text.RegularExpressions;
using Xunit.MicrosoftTestingPlatform;
using Xunit.Runner.InProc.SystemConsole;

/// <summary>
/// Runs the tests in several processes at once. xUnit's own runner is used for <c>dotnet test</c>, and for all options
/// that do more than select tests, such as <c>-xml</c>, <c>-list</c> and <c>-waitForDebugger</c>. <c>-?</c> lists them
/// all.
/// </summary>
static partial class EntryPoint
{
    static Task<int> Main(string[] args)
    {
        if (args is [TestWorker.Option, var pipe])
            return Task.FromResult(TestWorker.Run(pipe));
        if (args.Any(arg => arg is "--server" or "--internal-msbuild-node"))
            return TestPlatformTestFramework.RunAsync(args, SelfRegisteredExtensions.AddSelfRegisteredExtensions);
        if (args.Chunk(2).All(pair => pair is [var option, _] && Filter().IsMatch(option)))
            return new TestRun(args).Run();
        return ConsoleRunner.Run(args);
    }

    [GeneratedRegex("^-(class|method|namespace|displayName|trait|filter)-?$", RegexOptions.IgnoreCase)]
    private static partial Regex Filter();
}
