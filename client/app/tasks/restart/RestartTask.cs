namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.UI;

/// <summary>Restarts the client without ending the program. Does nothing if a restart is already running.</summary>
public sealed class RestartTask(
    TaskFactory taskFactory,
    [Id("MetaSocket")] WebSocketClient client,
    [Id("BattleSocket")] WebSocketClient battleClient,
    ClientApplication application,
    GameMessenger gameMessenger
) : BaseTask(gameMessenger)
{
    /// <summary>
    /// The longest time to wait for the next frame, in seconds. After an interruption, the last frame can have taken
    /// minutes.
    /// </summary>
    const float MaxFrameTime = 1;

    public override void Start()
    {
        if (!application.BeginRestart())
            return; // This task never ends, but the running restart removes whatever waits for it.

        base.Start();
        client.Stop(isNormal: true);
        battleClient.Stop(isNormal: true);
        VantorLog.Log(LogCategory.RESOURCE_SYSTEM, "Kill all tweens");
        Tween.KillAll();

        // Ignores the player's input while objects are removed. The new client enables it again.
        UiInput.Enabled = false;
        // Stops tutorials and navigation, because their windows are removed. The new client starts them again.
        foreach (var lesson in SceneObject.FindActiveComponents<ScriptRunner>())
            lesson.Object.Destroy();
        foreach (var graph in SceneObject.FindActiveComponents<NavigationGraph>())
            graph.Object.Destroy();

        // Ends a pause, because the tasks below use game time.
        Clock.TimeScale = 1;
        Prefs.Set(PlayerPrefsConst.RECONNECT_COUNT, Prefs.GetInt(PlayerPrefsConst.RECONNECT_COUNT) + 1);

        float frameTime = Math.Min(Clock.Delta, MaxFrameTime);
        taskFactory
            .Create<WaitingTask>()
            .Init(frameTime, ProgressType.None)
            .ContinueWith(ReplaceScenes("Clear")) // An empty scene.
            .ContinueWith(taskFactory.Create<ClearAllTask>())
            .ContinueWith(ReplaceScenes(ClientApplication.BootScene))
            .Subscribe(_ => TaskComplete(), error => Faults.Report(error, "The client could not restart"));

        OpenSceneTask ReplaceScenes(string sceneName) =>
            taskFactory
                .Create<OpenSceneTask>()
                .Init(sceneName, SceneLoadMode.Single, activate: true, waitForLoad: true);
    }
}
