namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.UI;

/// <summary>
/// Begins the client anew without ending the program. A second restart on top of a running one does nothing.
/// </summary>
public sealed class RestartTask(
    TaskFactory taskFactory,
    [Id("MetaSocket")] WebSocketClient client,
    [Id("BattleSocket")] WebSocketClient battleClient,
    ClientApplication application,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    /// <summary>Seconds. A program that was held up for minutes would else be held up as long again.</summary>
    const float LongestFrame = 1;

    public override void Start()
    {
        if (!application.BeginRestart())
            return;
        base.Start();
        client.Stop(isNormal: true);
        battleClient.Stop(isNormal: true);
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "Kill all tweens");
        Tween.KillAll();
        // Nothing may be pressed that is being taken apart; the client that is built next hears the player again.
        UiInput.Enabled = false;
        // Nor may lessons and navigation go on, and look for windows that have gone: they begin anew with the client.
        foreach (var lesson in SceneObject.FindAll<ScriptRunner>())
            lesson.Object.Destroy();
        foreach (var graph in SceneObject.FindAll<NavigationGraph>())
            graph.Object.Destroy();
        // The steps below wait for the game's time, which a pause may have stopped.
        Clock.TimeScale = 1;
        Prefs.Set(PlayerPrefsConst.RECONNECT_COUNT, Prefs.GetInt(PlayerPrefsConst.RECONNECT_COUNT) + 1);

        taskFactory
            .Create<WaitingTask>()
            .Init(Math.Min(Clock.Delta, LongestFrame), ProgressType.None)
            .ContinueWith(taskFactory.Create<OpenSceneTask>().Init("Clear", SceneLoadMode.Single, true, true))
            .ContinueWith(taskFactory.Create<ClearAllTask>())
            .ContinueWith(
                taskFactory.Create<OpenSceneTask>().Init(ClientApplication.BootScene, SceneLoadMode.Single, true, true)
            )
            .Subscribe(_ => TaskComplete(), error => Faults.Report(error, "The client could not begin anew"));
    }
}
