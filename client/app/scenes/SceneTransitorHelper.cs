namespace Korvo.SceneManagment;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Tasks;

/// <summary>Switches to the city, a battle or a replay.</summary>
/// <remarks>
/// The methods that return tasks already announce the change and register its progress. The change itself begins when
/// the caller subscribes to the tasks. At the end, the caller also has to unregister the progress of the
/// <see cref="SceneTransitor"/>.
/// </remarks>
public sealed class SceneTransitorHelper(
    SceneTransitor sceneTransitor,
    ProgressProvider progressProvider,
    TaskFactory taskFactory,
    GameMessenger gameMessenger
)
{
    // The scenes that are loaded in addition to the main scene and its scenery.
    static readonly string[] ScenesWithCity =
    [
        "Scene_Profile",
        "Scene_PhotoStudio",
        "Scene_Labyrinth",
        "Scene_MiniGame",
    ];
    static readonly string[] ScenesWithBattle = ["Scene_PhotoStudio", "Scene_Labyrinth"];

    /// <summary>
    /// Whether the game is switching to the city. Battles must not start until the city is loaded. False during the
    /// start, when battles wait for <see cref="InitBattleStarterTask"/>.
    /// </summary>
    public bool IsOnWayToCity { get; private set; }

    /// <summary>
    /// Called once at the end of the current scene change, but not if it fails, because the client then restarts. There
    /// is only one action, because it starts a battle: a newer invitation replaces the older one.
    /// </summary>
    public Action Arrived { private get; set; }

    /// <summary>Switches to the city. Does nothing if this is already in progress.</summary>
    /// <param name="waitNodeName">
    /// If not empty, the callback waits until any screen is open, and not only this one.
    /// </param>
    public void TransitToCity(bool showFade, string waitNodeName, Action onLoadingComplete)
    {
        if (IsOnWayToCity)
            return;
        IsOnWayToCity = true;
        RunTasks(GetTransitToCityTask(showFade, waitNodeName, onLoadingComplete));
    }

    /// <summary>
    /// Creates the tasks for switching to the city, with the parameters of <see cref="TransitToCity"/>.
    /// </summary>
    public IObservable<ITask> GetTransitToCityTask(bool showFade, string waitNodeName, Action onLoadingComplete)
    {
        const string mainScene = "Scene_City";
        const string scenery = "Scene_City_View";
        // The tutorial may open another screen than the caller expects.
        string awaitedNode = string.IsNullOrEmpty(waitNodeName) ? "" : WaitUINodeTask.ANY_NODE;

        gameMessenger.RaiseEvent(new ChangeScreenSignal("CITY"));
        return showFade
            ? sceneTransitor.TransitToSceneWithFade(
                mainScene,
                scenery,
                awaitedNode,
                additionalTasks: null,
                onLoadingComplete,
                SceneTransitionType.ToCity,
                ScenesWithCity
            )
            : sceneTransitor.TransitToScene(
                mainScene,
                scenery,
                awaitedNode,
                onLoadingComplete,
                SceneTransitionType.ToCity,
                ScenesWithCity
            );
    }

    public void TransitToBattle(
        bool showFade,
        bool waitForUnitsLoad,
        bool isReplay,
        string battleScene,
        string waitUINodeName,
        string battleType,
        Action onLoadingComplete
    ) =>
        RunTasks(
            GetTransitToBattleTask(
                showFade,
                waitForUnitsLoad,
                isReplay,
                battleScene,
                waitUINodeName,
                battleType,
                onLoadingComplete
            )
        );

    /// <summary>
    /// Creates the tasks for switching to a battle. Without a fade, they do not wait for the units to load.
    /// </summary>
    public IObservable<ITask> GetTransitToBattleTask(
        bool showFade,
        bool waitForUnitsLoad,
        bool isReplay,
        string battleScene,
        string waitUINodeName,
        string battleType,
        Action onLoadingComplete
    )
    {
        string mainScene = isReplay ? "Scene_Replay" : "Scene_Battle";

        gameMessenger.RaiseEvent(new ChangeScreenSignal(battleType));
        return showFade
            ? sceneTransitor.TransitToSceneWithFade(
                mainScene,
                battleScene,
                waitUINodeName,
                additionalTasks: waitForUnitsLoad ? WaitForUnits() : null,
                onLoadingComplete,
                SceneTransitionType.ToBattle,
                ScenesWithBattle
            )
            : sceneTransitor.TransitToScene(
                mainScene,
                battleScene,
                waitUINodeName,
                onLoadingComplete,
                SceneTransitionType.ToBattle,
                ScenesWithBattle
            );

        IObservable<ITask> WaitForUnits() =>
            taskFactory
                .Create<WaitingForUnitsLoadTask>()
                .Init()
                .ContinueWith(taskFactory.Create<ShowUnitsAndGhostsTask>());
    }

    /// <summary>Switches to a scene for testers, with an arena as its background.</summary>
    public void TransitToTestScene(string scene, string arena) =>
        RunTasks(
            sceneTransitor.TransitToSceneWithFade(
                scene,
                arena,
                waitUINodeName: null,
                additionalTasks: null,
                onLoadingComplete: null,
                SceneTransitionType.ToBattle,
                ScenesWithBattle
            )
        );

    void RunTasks(IObservable<ITask> chain) => chain.Subscribe(_ => { }, OnFailed, End);

    /// <summary>Ends the scene change, successful or not, and runs what has waited for this.</summary>
    void End()
    {
        IsOnWayToCity = false;
        progressProvider.Unregister(ProgressType.LoadingScene, sceneTransitor);

        var arrived = Arrived;
        Arrived = null;
        arrived?.Invoke();
    }

    /// <summary>Shows the error and restarts the client, because no complete scene is loaded.</summary>
    void OnFailed(Exception error)
    {
        Arrived = null; // The restart returns the player to his battle.
        End();
        Error.ShowUntilAnswered(error.Message, () => taskFactory.Create<RestartTask>().Start());
    }
}
