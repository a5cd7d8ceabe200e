namespace Korvo.Workshop;

using Korvo.DevTools;
using Korvo.Engine;
using Korvo.UI;

sealed class TesterRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["StressTestNode"] = game =>
            {
                // At once: what is refused is told in a box over all that is visited next.
                game.Get<UIMessenger>().Raise("ShowStressTest");
                game.Pair.WaitUntil(() => SceneObject.FindAll<ServerMetaStressTest>() is [_], "the stress test");
                SceneObject.FindAll<ServerMetaStressTest>()[0].IsSentMessages = false;
            },
            ["TestStageNode"] = game =>
                game.SendMessage("ShowTestScenes")
                    .Tap("Effects and fighters")
                    .Pair.WaitUntil(() => Screen.CurrentNode == "TestStageNode", "the stage"),
        };
}
