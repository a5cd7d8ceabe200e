namespace Korvo.Bench;

/// <summary>Runs all benchmarks, or those named on the command line. Use bench/run to build and start it.</summary>
public static class Program
{
    static readonly Dictionary<string, Action> Benchmarks = new()
    {
        ["config-document"] = ConfigDocumentBench.Run,
        ["player-record"] = PlayerRecordBench.Run,
        ["player-refill"] = PlayerUpdateBench.Run,
        ["inventory"] = InventoryBench.Run,
        ["server"] = ServerBench.Run,
        ["server-under-attack"] = ServerBench.RunAttacks,
        ["simulator"] = SimulatorBench.Run,
        ["balance"] = BalanceBench.Run,
        ["battle"] = BattleBench.Run,
        ["battle-windows"] = BattleWindowsBench.Run,
        ["placing"] = PlacementBench.Run,
        ["sounds"] = SoundBench.Run,
        ["signals"] = CoreBench.RunSignals,
        ["paths"] = CoreBench.RunDataPaths,
        ["binding"] = BindingBench.Run,
        ["interface"] = UiBench.Run,
        ["lists"] = ListBench.Run,
        ["container"] = ContainerBench.Run,
        ["tweens"] = TweenBench.Run,
        ["scene"] = SceneBench.Run,
        ["figures"] = FigureBench.Run,
        ["fight"] = FightBench.Run,
        ["effects"] = EffectBench.Run,
        ["world"] = WorldBench.Run,
        ["start"] = StartBench.Run,
        ["town"] = TownBench.Run,
        ["heroes"] = HeroBench.Run,
        ["map"] = MapBench.Run,
        ["craft"] = CraftBench.Run,
        ["craft-popups"] = CraftPopupsBench.Run,
        ["account"] = AccountBench.Run,
        ["ladder"] = LadderBench.Run,
        ["chat"] = ChatBench.Run,
        ["friends"] = FriendBench.Run,
        ["clans"] = ClanBench.Run,
        ["aid"] = AidBench.Run,
        ["clan-boss"] = ClanBossBench.Run,
        ["rest"] = IdleWindowBench.Run,
        ["hour"] = LongSessionBench.Run,
        ["large-window"] = LongSessionBench.RunInLargeWindow,
        ["storage"] = StorageBench.Run,
        ["forge"] = ForgeBench.Run,
        ["quests"] = QuestBench.Run,
        ["citizens"] = CitizenBench.Run,
        ["spells"] = SpellBench.Run,
        ["shop"] = ShopBench.Run,
        ["maze"] = LabyrinthBench.Run,
        ["maze-windows"] = LabyrinthWindowsBench.Run,
    };

    public static int Main(string[] args)
    {
        if (args.Except(Benchmarks.Keys).FirstOrDefault() is { } unknown)
        {
            Console.Error.WriteLine(
                $"There is no benchmark \"{unknown}\". Use one of {string.Join(", ", Benchmarks.Keys)}."
            );
            return 1;
        }
        using var screen = VirtualScreen.CreateIfNeeded();
        if (args is [var only])
        {
            Console.WriteLine(only);
            Benchmarks[only]();
            return 0;
        }
        // Each benchmark runs in its own process, so that static data and garbage of the others do not affect it.
        string[] names = args.Length > 0 ? args : [.. Benchmarks.Keys];
        int exitCode = 0;
        foreach (string name in names)
        {
            using var run = System.Diagnostics.Process.Start(Environment.ProcessPath, [name]);
            run.WaitForExit();
            exitCode = Math.Max(exitCode, run.ExitCode);
        }
        return exitCode;
    }
}
