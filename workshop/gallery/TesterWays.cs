namespace Korvo.Workshop;

using Korvo.DevTools;
using Korvo.Engine;
using Korvo.UI;

sealed class TesterWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["StressTestNode"] = game =>
            {
                // At once: what is refused is told in a box over all that is visited next.
                game.Get<UIMessenger>().Raise("ShowStressTest");
                game.Pair.Until(() => SceneObject.FindAll<ServerMetaStressTest>() is [_], "the stress test");
                SceneObject.FindAll<ServerMetaStressTest>()[0].IsSentMessages = false;
            },
            ["TestStageNode"] = game =>
                game.Send("ShowTestScenes")
                    .Tap("Effects and fighters")
                    .Pair.Until(() => Sight.Node == "TestStageNode", "the stage"),
        };
}
