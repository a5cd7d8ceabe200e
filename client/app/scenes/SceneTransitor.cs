namespace Korvo.SceneManagment;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>Creates the tasks for a scene change, and reports their progress.</summary>
public sealed class SceneTransitor(TaskFactory taskFactory, ProgressProvider progressProvider, UIMessenger uiMessenger)
    : IProgress
{
    const float FADE_DURATION = 0.2f;

    readonly List<ITask> _sceneLoadingTasks = [];

    public string Subtype => "";
    public float Progress => _sceneLoadingTasks.Sum(task => task.Progress) / Math.Max(1, _sceneLoadingTasks.Count);

    /// <summary>
    /// Creates the tasks for a scene change. They start when the result is subscribed, but this method already raises
    /// SCENE_LOAD_START.
    /// </summary>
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

    /// <summary>Creates the tasks for a scene change behind the loading screen.</summary>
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
