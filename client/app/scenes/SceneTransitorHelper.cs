namespace Korvo.SceneManagment;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Tasks;

/// <summary>The two ways between the places of the game: to the city, and to a battle or its replay.</summary>
public sealed class SceneTransitorHelper(
    SceneTransitor sceneTransitor,
    ProgressProvider progressProvider,
    TaskFactory taskFactory,
    GameMessenger gameMessenger
)
{
    const string PhotoStudio = "Scene_PhotoStudio";
    const string Labyrinth = "Scene_Labyrinth";

    /// <summary>A battle that begins meanwhile waits for the town: two changes at once would never end.</summary>
    public bool IsOnWayToCity { get; private set; }

    /// <summary>Runs once, in the town.</summary>
    public Action Arrived { private get; set; }

    /// <summary>
    /// Leads to the town. A change that is under way goes on: a second one beside it would load everything twice.
    /// </summary>
    public void TransitToCity(bool showFade, string waitNodeName, Action onLoadingComplete)
    {
        if (IsOnWayToCity)
            return;
        IsOnWayToCity = true;
        Run(GetTransitToCityTask(showFade, waitNodeName, onLoadingComplete));
    }

    /// <summary>The chain is announced already, but not started.</summary>
    public IObservable<ITask> GetTransitToCityTask(bool showFade, string waitNodeName, Action onLoadingComplete)
    {
        const string main = "Scene_City";
        const string view = "Scene_City_View";
        string[] additional = ["Scene_Profile", PhotoStudio, Labyrinth, "Scene_MiniGame"];
        // A lesson can open the town on another screen than its streets.
        if (!string.IsNullOrEmpty(waitNodeName))
            waitNodeName = WaitUINodeTask.ANY_NODE;
        gameMessenger.RaiseEvent(new ChangeScreenSignal("CITY"));
        return showFade
            ? sceneTransitor.TransitToSceneWithFade(
                main,
                view,
                waitNodeName,
                null,
                onLoadingComplete,
                SceneTransitionType.ToCity,
                additional
            )
            : sceneTransitor.TransitToScene(
                main,
                view,
                waitNodeName,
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
        Run(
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
    /// The change to an arena, as a chain of tasks. Only a change behind the loading screen can wait for the units.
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
        var units = waitForUnitsLoad
            ? taskFactory
                .Create<WaitingForUnitsLoadTask>()
                .Init()
                .ContinueWith(taskFactory.Create<ShowUnitsAndGhostsTask>())
            : null;
        return sceneTransitor.TransitToSceneWithFade(
            main,
            battleScene,
            waitUINodeName,
            units,
            onLoadingComplete,
            SceneTransitionType.ToBattle,
            additional
        );
    }

    /// <summary>To a scene that only testers open, with an arena behind it.</summary>
    public void TransitToTestScene(string scene, string arena) =>
        Run(
            sceneTransitor.TransitToSceneWithFade(
                scene,
                arena,
                null,
                null,
                null,
                SceneTransitionType.ToBattle,
                PhotoStudio,
                Labyrinth
            )
        );

    void Run(IObservable<ITask> chain) => chain.Subscribe(_ => { }, Failed, Unregister);

    void Unregister()
    {
        IsOnWayToCity = false;
        progressProvider.Unregister(ProgressType.LoadingScene, sceneTransitor);
        var arrived = Arrived;
        Arrived = null;
        arrived?.Invoke();
    }

    /// <summary>The player stands between two places: only a new start leads on.</summary>
    void Failed(Exception error)
    {
        Unregister();
        Error.ShowUntilAnswered(error.Message, () => taskFactory.Create<RestartTask>().Start());
    }
}
