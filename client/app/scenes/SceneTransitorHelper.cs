namespace Korvo.SceneManagment;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Tasks;

/// <summary>
/// Switches to the city, a battle or a replay. The methods that return tasks already announce the change, but it only
/// begins when the tasks are subscribed.
/// </summary>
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
    /// Called once at the end of the current scene change, even if the change has failed. Only the last action is kept.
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
        const string main = "Scene_City";
        const string view = "Scene_City_View";
        string[] additional = ["Scene_Profile", PhotoStudio, Labyrinth, "Scene_MiniGame"];
        string waitUINodeName = string.IsNullOrEmpty(waitNodeName) ? "" : WaitUINodeTask.ANY_NODE;

        gameMessenger.RaiseEvent(new ChangeScreenSignal("CITY"));
        return showFade
            ? sceneTransitor.TransitToSceneWithFade(
                main,
                view,
                waitUINodeName,
                additionalTasks: null,
                onLoadingComplete,
                SceneTransitionType.ToCity,
                additional
            )
            : sceneTransitor.TransitToScene(
                main,
                view,
                waitUINodeName,
                onLoadingComplete,
                SceneTransitionType.ToCity,
                additional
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
        string main = isReplay ? "Scene_Replay" : "Scene_Battle";
        string[] additional = [PhotoStudio, Labyrinth];
        gameMessenger.RaiseEvent(new ChangeScreenSignal(battleType));
        if (!showFade)
            return sceneTransitor.TransitToScene(
                main,
                battleScene,
                waitUINodeName,
                onLoadingComplete,
                SceneTransitionType.ToBattle,
                additional
            );

        var waitForUnits = waitForUnitsLoad
            ? taskFactory
                .Create<WaitingForUnitsLoadTask>()
                .Init()
                .ContinueWith(taskFactory.Create<ShowUnitsAndGhostsTask>())
            : null;
        return sceneTransitor.TransitToSceneWithFade(
            main,
            battleScene,
            waitUINodeName,
            waitForUnits,
            onLoadingComplete,
            SceneTransitionType.ToBattle,
            additional
        );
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
