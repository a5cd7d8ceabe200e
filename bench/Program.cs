namespace Korvo.Bench;

/// <summary>Runs all benchmarks, or those named on the command line. Build with -c Release.</summary>
public static class Program
{
    static readonly Dictionary<string, Action> Benchmarks = new()
    {
        ["config-document"] = ConfigDocument.Run,
        ["player-record"] = PlayerRecord.Run,
        ["player-refill"] = PlayerRefill.Run,
        ["server"] = ServerBench.Run,
        ["signals"] = CoreBench.Signals,
        ["paths"] = CoreBench.Paths,
        ["binding"] = BindingBench.Run,
        ["interface"] = UiBench.Run,
        ["container"] = ContainerBench.Run,
        ["tweens"] = TweenBench.Run,
        ["scene"] = SceneBench.Run,
        ["world"] = WorldBench.Run,
        ["town"] = TownBench.Run,
    };

    public static int Main(string[] args)
    {
        if (args.Except(Benchmarks.Keys).FirstOrDefault() is { } unknown)
        {
            Console.Error.WriteLine($"No benchmark is named {unknown}. There are: {string.Join(", ", Benchmarks.Keys)}");
            return 1;
        }
        foreach (var name in args.Length > 0 ? args : [.. Benchmarks.Keys])
        {
            Console.WriteLine(name);
            Benchmarks[name]();
        }
        return 0;
    }
}
