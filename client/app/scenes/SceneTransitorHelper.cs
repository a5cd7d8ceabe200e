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
    const string PhotoStudio = "Scene_PhotoStudio";
    const string Labyrinth = "Scene_Labyrinth";

    /// <summary>
    /// Whether the game is switching to the city. Battles must not start until the city is loaded. False during the
    /// start, when battles wait for <see cref="InitBattleStarterTask"/>.
    /// </summary>
    public bool IsOnWayToCity { get; private set; }

    /// <summary>
    /// Called once at the end of the current scene change, even if the change has failed. There is only one action,
    /// because it starts a battle: a newer invitation replaces the older one.
    /// </summary>
    public Action Arrived { private get; set; }

    /// <summary>Switches to the city. Does nothing if this is already in progress.</summary>
    /// <param name="waitNodeName">
    /// If not empty, the callback waits until a screen is open. This can be any screen, because the tutorial may open
    /// another one than the caller expects.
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
        gameMessenger.RaiseEvent(new ChangeScreenSignal("CITY"));
        return CreateTasks(
            showFade,
            "Scene_City",
            "Scene_City_View",
            string.IsNullOrEmpty(waitNodeName) ? "" : WaitUINodeTask.ANY_NODE,
            waitForUnits: null,
            onLoadingComplete,
            SceneTransitionType.ToCity,
            "Scene_Profile",
            PhotoStudio,
            Labyrinth,
            "Scene_MiniGame"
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
        gameMessenger.RaiseEvent(new ChangeScreenSignal(battleType));
        var waitForUnits =
            showFade && waitForUnitsLoad
                ? taskFactory
                    .Create<WaitingForUnitsLoadTask>()
                    .Init()
                    .ContinueWith(taskFactory.Create<ShowUnitsAndGhostsTask>())
                : null;
        return CreateTasks(
            showFade,
            isReplay ? "Scene_Replay" : "Scene_Battle",
            battleScene,
            waitUINodeName,
            waitForUnits,
            onLoadingComplete,
            SceneTransitionType.ToBattle,
            PhotoStudio,
            Labyrinth
        );
    }

    /// <param name="waitForUnits">Runs before the loading screen is hidden, and is ignored without a fade.</param>
    IObservable<ITask> CreateTasks(
        bool showFade,
        string mainScene,
        string viewScene,
        string waitUINodeName,
        IObservable<ITask> waitForUnits,
        Action onLoadingComplete,
        SceneTransitionType type,
        params string[] additionalScenes
    ) =>
        showFade
            ? sceneTransitor.TransitToSceneWithFade(
                mainScene,
                viewScene,
                waitUINodeName,
                waitForUnits,
                onLoadingComplete,
                type,
                additionalScenes
            )
            : sceneTransitor.TransitToScene(
                mainScene,
                viewScene,
                waitUINodeName,
                onLoadingComplete,
                type,
                additionalScenes
            );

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
                PhotoStudio,
                Labyrinth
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
        End();
        Error.ShowUntilAnswered(error.Message, () => taskFactory.Create<RestartTask>().Start());
    }
}
