/*
 * Maps two tester screens to the actions that lead a running game to them. Both actions trigger
 * the screen through the UI, then wait on a condition through the game's Pair, so that the caller
 * goes on only when the target exists.
 */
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
                // Stops the test at once, because refused requests would show a message box over the next windows.
                game.GetService<UIMessenger>().Raise("ShowStressTest");
                // The index below relies on this wait: the pattern matches a result of exactly one
                // component, so none or two keep it waiting.
                game.Pair.WaitUntil(
                    () => SceneObject.FindActiveComponents<ServerMetaStressTest>() is [_],
                    "the stress test"
                );
                SceneObject.FindActiveComponents<ServerMetaStressTest>()[0].IsSentMessages = false;
            },
            ["TestStageNode"] = game =>
                game.SendUiMessage("ShowTestScenes")
                    .Tap("Effects and fighters")
                    .Pair.WaitUntil(() => Screen.CurrentNode == "TestStageNode", "the stage"),
        };
}
