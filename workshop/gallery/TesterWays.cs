namespace Korvo.Workshop;

sealed class TesterWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways => new()
    {
        ["StressTestNode"] = game => game.Send("ShowStressTest").Tap("Pause"),
        ["TestStageNode"] = game => game.Send("ShowTestScenes").Tap("Effects and fighters").Pair.Until(() => Sight.Node == "TestStageNode", "the stage"),
    };
}
