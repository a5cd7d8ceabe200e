namespace Korvo.App;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.SceneManagment;
using Korvo.Tasks;
using Korvo.UI;
using static Korvo.Tasks.TaskChains;

/// <summary>
/// Starts the client. First runs the tasks up to the login one by one, then loads the city and starts the remaining
/// services, then opens the first screen. After an error, the player sees a message, and the client restarts.
/// </summary>
public sealed class InitialManager(
    TaskFactory taskFactory,
    ProgressProvider progressProvider,
    SceneTransitorHelper sceneTransitorHelper,
    ContentUpdateHelper contentUpdateHelper,
    GameMessenger gameMessenger,
    SceneTransitor sceneTransitor,
    LostConnection lostConnection
) : IInitializable, IProgress
{
    const string LoginGraphLoader = "LoginGraphLoader";
    const float FadeTime = 0.2f;

    /// <summary>The weight of a slow task in the progress bar. Other tasks have a weight of 1.</summary>
    const float LongStepWeight = 20;

    readonly StepProgress _steps = new();
    DateTimeOffset _startInitialTime;
    DownloadBundleByLabel _downloadMainBundlesTask;
    DecompressBundlesTask _decompressBundlesTask;
    IDisposable _currentPhase;

    public string Subtype => "";

    /// <summary>
    /// The progress of the main download, and then of its decompression. Nothing shows it: the loading screen uses the
    /// progress of all steps.
    /// </summary>
    public float Progress
    {
        get
        {
            if (!_downloadMainBundlesTask.IsCompleted)
                return Math.Clamp(_downloadMainBundlesTask.Progress, 0, 1);
            if (_decompressBundlesTask.IsCompleted)
                return 1;
            return _decompressBundlesTask.Progress;
        }
    }

    public void Initialize()
    {
        VantorLog.PrecreatedLogs.SendInitStarted();
        _startInitialTime = Clock.WallClock.GetUtcNow();
        GameEventBuffer.Subscribe(); // Stores the events that screens need later.
        progressProvider.Register(ProgressType.LoadingScene, this);
        progressProvider.Register(ProgressType.Loading, _steps);
        gameMessenger.Subscribe<TaskSignal>(OnTaskChanged);

        // Creates all tasks. Those from Create are steps in the progress bar.
        _downloadMainBundlesTask = Create<DownloadBundleByLabel>(LongStepWeight)
            .Init(showDownloadTooltip: true, contentUpdateHelper.GetCurrentLabels, ResourceConst.MAIN_CONTENT_LABEL);
        _decompressBundlesTask = Create<DecompressBundlesTask>();
        var receiveInitialScene = Create<ReceiveInitialSceneTask>();
        var restart = Chain(taskFactory.Create<ClearDownloadQueueTask>(), taskFactory.Create<RestartTask>());
        var selectGameTasks = CreateGameTasks(receiveInitialScene);
        var services = Chain(
            receiveInitialScene,
            Create<AppsFlyerInitTask>(),
            Create<FacebookInitTask>(),
            Create<Dev2DevInitTask>()
        );
        var start = Chain(CreateStartTasks());
        // Already announces the change to the city, because the whole start is a part of it.
        var city = sceneTransitorHelper.GetTransitToCityTask(
            showFade: false,
            waitNodeName: "",
            onLoadingComplete: null
        );
        _steps.Add(sceneTransitor, LongStepWeight);

        StartParallelTasks(errorTasks: restart, onComplete: LoadCity, start);

        // Also if the player is in a battle: InitBattleStarterTask then returns him to it.
        void LoadCity()
        {
            StartParallelTasks(errorTasks: restart, onComplete: EnterGame, services, city);
            progressProvider.Unregister(ProgressType.LoadingScene, this);
        }

        void EnterGame() => StartParallelTasks(errorTasks: restart, onComplete: Finish, Chain(selectGameTasks()));
    }

    T Create<T>(float weight = 1)
        where T : ITask => _steps.Add(taskFactory.Create<T>(), weight);

    ITask[] CreateStartTasks() =>
        [
            // Tasks that only need the content of the program.
            Create<FrameWaitingTask>().Init(10), // After a restart, the RestartTask ends in the meantime.
            Create<CreateCatalogSettingsTask>(),
            Create<CheckVersionUpdateTask>(),
            Create<InitContentTask>(),
            Create<ShowATTTask>(),
            Create<ShowGoogleConsentTask>(),
            Create<InitStore>(),
            Create<LoadGameConfigTask>(),
            Create<LoadManualCraftCheckboxesTask>(),
            Create<LoadPremiumCheckpointsConfigTask>(),
            Create<InitDeepLinkTask>(),
            Create<GetDeviceScoreTask>(),
            Create<SocialInitTask>(),
            Create<FirebaseInitTask>(),
            Create<FirebaseSendInstallIfNeedTask>(),
            Create<CleanSessionPrefs>(),
            Create<InitLocaleTask>(),
            Create<LoadCacheControllerTask>(),
            Create<CameraSettingsLoaderTask>(),
            Create<InstantiateObjectTask>()
                .Init("SystemObjects", GlobalCanvas.Instance.Transform, isCriticalTask: true),
            Create<InstantiateObjectTask>()
                .Init("LoadingScreenView", GlobalCanvas.Instance.WindowsParent, isCriticalTask: true),
            Create<InstantiateObjectTask>().Init("AudioGroupManager", parent: null, isCriticalTask: true),
            Create<LoadAudioBanksTask>().Init(["Master", "Master.strings", "UI"], preloadSampleData: true),
            Create<InstantiateObjectTask>().Init("AudioListener", parent: null, isCriticalTask: true),
            Create<LoadTemplateCollectionTypes>(),
            Create<ShowStartGameLogoTask>(),
            Create<ShowGDPRTask>(),
            // Tasks that find the servers and sign the player in.
            Create<CreateConnectDataTask>(),
            Create<GetHostDataTask>(),
            Create<CheckGameUpdateTask>(),
            Create<RemoveOldToken>(),
            Create<GetIPDataTask>(),
            Create<SetHostRegionTask>(),
            Create<ChangeHelpshiftButtonLoaderVisibleTask>().Init(isVisible: true),
            Create<LoadGraphTask>().Init("LoginGraph", LoginGraphLoader),
            Create<WaitForLoginCompleteTask>(),
            Create<ReceiveAuthTokenTask>(),
            Create<GetRealmDataTask>(),
            Create<UpdateCustomHostDataTask>(),
            Create<UpdatePaymentManagerTask>(),
            // Tasks that update the content, the texts and the configuration. They use the addresses found above.
            Create<RemoveContentTask>(),
            Create<RemovePhotoTask>(),
            Create<UpdateCatalogSettingsTask>(),
            Create<DownloadCatalogFileTask>(),
            Create<UpdateContentTask>(),
            Create<DownloadLocalizationTask>().Init(redownloadLocalization: false),
            Create<DownloadConfigTask>(),
            Create<UpdateLocaleTask>(),
            Create<SetContentUpdateFuncTask>(),
            Create<LateRemoteProjectContextInstallersTask>(),
            Create<SetDownloadCompletePushDataTask>(),
            Create<ClearDownloadQueueTask>(), // Downloads from before a restart never end, and block new ones.
            Create<AskDownloadInitialContentTask>(),
            Create<RequestAndroidPushNotificationTask>(),
            Create<DownloadBundleByLabel>().Init(showDownloadTooltip: false, ResourceConst.CONFIG_LABEL),
            Create<LoadItemConfigsTask>(),
            _downloadMainBundlesTask,
            Create<ClearDownloadQueueTask>(),
            _decompressBundlesTask,
            Create<RemoveOldBundlesTask>(),
            // Tasks that load the main UI and connect to the meta server.
            Create<RemoveGraphTask>().Init(LoginGraphLoader),
            Create<LoadGraphTask>().Init("MainGraph", "MainGraphLoader"),
            Create<LoadUISettingsTask>(),
            Create<LoadAvatarConfigTask>(),
            Create<LoadShadersAndTexturesTask>(),
            Create<WarmupShadersTask>(),
            Create<LoadAudioBanksTask>().Init(["City_Music", "Battle_Music", "Map_1"], preloadSampleData: true),
            Create<UpdateSoundVolumeTask>(),
            Create<CheckLoadedContentTask>(),
            Create<MetaServerInitTask>().Init(concreteHostName: ""),
            Create<GetPlayerStageTask>(),
            Create<CheckAccountRemoveTask>(),
        ];

    /// <summary>
    /// Creates the last tasks of the start. All are already steps in the progress bar. The returned function selects
    /// those to run, when it is known whether the player is in a battle, which needs fewer.
    /// </summary>
    Func<ITask[]> CreateGameTasks(ReceiveInitialSceneTask receiveInitialScene)
    {
        ITask[] always =
        [
            Create<ActivateTutorialTask>(),
            Create<InitBattleStarterTask>().Init(receiveInitialScene),
            Create<WaitUINodeTask>().Init(WaitUINodeTask.ANY_NODE),
            Create<UpdateLogSessionId>(),
            Create<FirstCreateAvatarTask>(),
            Create<UpdateCheatsTask>(),
        ];
        ITask[] inTown =
        [
            Create<WaitingTask>(LongStepWeight).Init(0.5f, ProgressType.None), // The engine cleans up memory meanwhile.
            Create<LoadingWindowTask>().Init(isShow: false, FadeTime),
            Create<ChangeHelpshiftButtonLoaderVisibleTask>().Init(isVisible: false),
        ];
        return () => receiveInitialScene.InitialGameScene == GameScene.BATTLE ? always : [.. always, .. inTown];
    }

    /// <summary>Runs a phase of the start: one or more chains at the same time.</summary>
    void StartParallelTasks(IObservable<ITask> errorTasks, Action onComplete, params IObservable<ITask>[] chains)
    {
        bool isOver = false;
        var phase = WhenAll(chains)
            .Subscribe(
                _ =>
                {
                    isOver = true;
                    onComplete();
                },
                error =>
                {
                    isOver = true;
                    OnFailed(error, errorTasks);
                }
            );
        // Subscribe may have ended this phase and started the next one. The field then already contains the next phase.
        if (!isOver)
            _currentPhase = phase;
    }

    void OnFailed(Exception error, IObservable<ITask> errorTasks)
    {
        void Restart() => errorTasks.Subscribe(_ => { }, _ => { });
        if (error.Data[InitialConst.HIDE_MESSAGE_KEY] is true)
            Restart();
        else if (error.Data[InitialConst.IS_SERVER_AWAY_KEY] is true)
            lostConnection.ShowConnectionLost(error.Message, Restart);
        else
            Error.ShowError(error.Message, Restart);
        VantorLog.PrecreatedLogs.SendInitError();
    }

    void OnTaskChanged(TaskSignal signal)
    {
        // Cancels this start when the client restarts.
        if (signal.TaskData is RestartTask { IsStarted: true })
            _currentPhase?.Dispose();
    }

    void Finish()
    {
        progressProvider.Unregister(ProgressType.Loading, _steps);
        progressProvider.Unregister(ProgressType.LoadingScene, sceneTransitor);
        VantorLog.PrecreatedLogs.SendInitCompleted((int)(Clock.WallClock.GetUtcNow() - _startInitialTime).TotalSeconds);
        gameMessenger.RaiseEvent(new InitialCompleteSignal());
    }
}
