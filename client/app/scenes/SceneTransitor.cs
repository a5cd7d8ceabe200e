namespace Korvo.SceneManagment;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>
/// Creates the tasks for scene changes, and reports their progress. To change the scene, use the
/// <see cref="SceneTransitorHelper"/>, which also runs the tasks.
/// </summary>
public sealed class SceneTransitor(TaskFactory taskFactory, ProgressProvider progressProvider, UIMessenger uiMessenger)
    : IProgress
{
    const float FADE_DURATION = 0.2f;

    /// <summary>The tasks that load the scenes of the change that was created last. Its progress is reported.</summary>
    readonly List<ITask> _sceneLoadingTasks = [];

    public string Subtype => "";
    public float Progress => _sceneLoadingTasks.Sum(task => task.Progress) / Math.Max(1, _sceneLoadingTasks.Count);

    /// <summary>
    /// Creates the tasks for a scene change. They start when the result is subscribed, but this method already raises
    /// SCENE_LOAD_START, because the receivers must know about the change before the loading screen is visible.
    /// </summary>
    /// <param name="mainScene">The scene with the services and windows. It is loaded last.</param>
    /// <param name="viewScene">The scenery. It replaces all other scenes.</param>
    /// <param name="waitUINodeBeforeAction">The screen that must be open before the callback; empty for none.</param>
    /// <param name="onLoadingComplete">Called when the scenes are loaded, still behind the loading screen.</param>
    public IObservable<ITask> TransitToScene(
        string mainScene,
        string viewScene,
        string waitUINodeBeforeAction,
        Action onLoadingComplete,
        SceneTransitionType sceneTransitionType,
        params string[] additionalScenes
    )
    {
        _sceneLoadingTasks.Clear();
        progressProvider.Register(ProgressType.LoadingScene, this);
        uiMessenger.RaiseEvent(new UIMessage(GameEvents.SCENE_LOAD_START, mainScene));

        var chain = taskFactory
            .Create<ClearBeforeTransitSceneTask>()
            .ContinueWith(taskFactory.Create<ResetTimeScaleTask>())
            .ContinueWith(LoadScene(viewScene, SceneLoadMode.Single))
            .ContinueWith(taskFactory.Create<LoadAudioBanksTask>().Init(sceneTransitionType, preloadSampleData: true))
            .ContinueWith(taskFactory.Create<UnloadAudioBankTask>().Init(sceneTransitionType));
        foreach (string scene in additionalScenes)
            chain = chain.ContinueWith(LoadScene(scene, SceneLoadMode.Additive));
        // Waits for the message of a battle's scene. On the way to the city, Scene_Profile has already sent the message,
        // so the chain continues when the main scene is open. The start of the client needs that, because the city only
        // sends it after InitBattleStarterTask, which follows this chain.
        chain = chain
            .ContinueWith(LoadScene(mainScene, SceneLoadMode.Additive))
            .ContinueWith(taskFactory.Create<WaitingEvent>().Init(GameEvents.SCENE_LOAD_COMPLETE));

        if (!string.IsNullOrEmpty(waitUINodeBeforeAction))
            chain = chain.ContinueWith(taskFactory.Create<WaitUINodeTask>().Init(waitUINodeBeforeAction));
        if (onLoadingComplete != null)
            chain = chain.ContinueWith(taskFactory.Create<ExecuteMethodTask>().Init(onLoadingComplete));
        return chain;

        ITask LoadScene(string name, SceneLoadMode mode) =>
            GetLoadSceneTask(name, mode, activate: true, waitForLoad: true);
    }

    /// <summary>
    /// Creates the tasks for a scene change that shows the loading screen first and hides it at the end.
    /// </summary>
    /// <param name="additionalTasks">Run after the callback, before the loading screen is hidden. Can be null.</param>
    public IObservable<ITask> TransitToSceneWithFade(
        string mainScene,
        string viewScene,
        string waitUINodeName,
        IObservable<ITask> additionalTasks,
        Action onLoadingComplete,
        SceneTransitionType sceneTransitionType,
        params string[] additionalScenes
    )
    {
        var chain = taskFactory
            .Create<LoadingWindowTask>()
            .Init(isShow: true, FADE_DURATION)
            .ContinueWith(
                TransitToScene(
                    mainScene,
                    viewScene,
                    waitUINodeName,
                    onLoadingComplete,
                    sceneTransitionType,
                    additionalScenes
                )
            );
        if (additionalTasks != null)
            chain = chain.ContinueWith(additionalTasks);
        return chain.ContinueWith(taskFactory.Create<LoadingWindowTask>().Init(isShow: false, FADE_DURATION));
    }

    /// <summary>Creates a task that loads a scene, and includes it in the progress.</summary>
    public ITask GetLoadSceneTask(string sceneName, SceneLoadMode mode, bool activate, bool waitForLoad)
    {
        var task = taskFactory.Create<OpenSceneTask>().Init(sceneName, mode, activate, waitForLoad);
        _sceneLoadingTasks.Add(task);
        return task;
    }
}
