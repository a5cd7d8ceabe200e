namespace Korvo.Workshop;

using System.Globalization;
using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Settings.Models;
using Korvo.UI;

/// <summary>
/// The client and the local server in one process. Time passes and messages arrive only in <see cref="Step"/>.
/// Therefore <c>new ClientServerPair().SignIn().Wait(TimeSpan.FromHours(2))</c> takes milliseconds and always has the
/// same result. Helpers for a single feature are extension methods in its tests.
/// </summary>
public sealed partial class ClientServerPair : IDisposable
{
    internal static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 50.0);
    internal static readonly TimeSpan LongFrameTime = TimeSpan.FromMinutes(1);
    internal static readonly TimeSpan Day = TimeSpan.FromDays(1);

    static ClientServerPair _runningPair;

    readonly Game _game;
    readonly string _address;
    readonly string _folder;
    readonly CultureInfo _language;
    readonly bool _keepsFolder;
    readonly InlineWorkQueue _worker = new();
    readonly InlineWorkQueue _contentWorker = new();

    // The services of this process before the pair replaced them. Dispose restores them.
    readonly IWorkQueue _workerBefore = AsyncServices.Worker;
    readonly IWorkQueue _contentBefore = AsyncServices.Content;
    readonly IHttpTransport _httpBefore = AsyncServices.Http;
    readonly ISocketTransport _socketBefore = AsyncServices.Socket;
    readonly IDatagramTransport _datagramBefore = AsyncServices.Datagram;

    bool _hasContent;

    /// <summary>Connects the client to a server in this process.</summary>
    /// <param name="isDrawn">If true, opens a real window with OpenGL, so that screenshots also show the world.</param>
    /// <param name="data">
    /// The folder for the client's files, which are then kept. By default, they are temporary.
    /// </param>
    /// <param name="language">The language of the device, which the game uses at its first start.</param>
    public ClientServerPair(
        InProcessServer server = null,
        bool isDrawn = false,
        string data = null,
        string language = "en"
    )
        : this(isDrawn, data, language)
    {
        Server = server ?? new(content: BuiltContent.Game);
        _address = Server.Game.Address;
        Clock.WallClock = new SteadyTime(Server.Time);
        AsyncServices.Worker = _worker;
        AsyncServices.Content = _contentWorker;
        AsyncServices.Http = Server.Http;
        AsyncServices.Socket = Server.Socket;
        AsyncServices.Datagram = new InlineDatagramTransport((_, _, _) => { });
        PrepareEnvironment();
    }

    /// <summary>Connects the client to a server in another process, over real sockets and in real time.</summary>
    public ClientServerPair(string address)
        : this(isDrawn: false, data: null, language: "en")
    {
        _address = address;
        PrepareEnvironment();
    }

    ClientServerPair(bool isDrawn, string data, string language)
    {
        _language = CultureInfo.GetCultureInfo(language);
        _runningPair?.Dispose(); // A failed test may not have disposed its pair.
        _keepsFolder = data != null;
        _folder = data ?? Directory.CreateTempSubdirectory("korvo-pair-").FullName;
        // A kept folder also needs a window: portraits are blank without one, and a later game would show them.
        ScreenCapture = new(isDrawn || _keepsFolder);
        _game = new(ScreenCapture);
        Faults = [];
        Log = LogRecorder.StartRecording().Records;
    }

    internal ScreenCapture ScreenCapture { get; }

    public ClientApplication Client { get; private set; }

    /// <summary>Null if the server runs in another process.</summary>
    public InProcessServer Server { get; }

    /// <summary>The player of this device, even if he has not signed in yet.</summary>
    public int GuestId => Server.Game.GetOrCreateGuest(GetService<LoginData>().DeviceId);

    /// <summary>Everything that the client has logged.</summary>
    public List<string> Log { get; }

    /// <summary>The errors inside the client. They fail the test, unless <see cref="ExpectsFaults"/> is set.</summary>
    public RecordedFaults Faults { get; }
    public bool ExpectsFaults { get; set; }

    /// <summary>Raised after every frame.</summary>
    public event Action FrameCompleted;

    /// <summary>A service of the client.</summary>
    public T GetService<T>(string id = null) => Game.GlobalContainer.Resolve<T>(id);

    public ClientServerPair Step(int frames = 1)
    {
        for (; frames > 0; frames--)
            RunFrame(FrameTime);
        return this;
    }

    /// <summary>Lets time pass in frames of a minute, or in longer frames if it is more than a day.</summary>
    public ClientServerPair Wait(TimeSpan time)
    {
        double framesPerDay = Day / LongFrameTime;
        // A longer wait has as many frames as a day.
        var frame = time > Day ? time / framesPerDay : LongFrameTime;
        for (; time > TimeSpan.Zero; time -= frame)
            RunFrame(time < frame ? time : frame);
        return this;
    }

    public ClientServerPair Wait(double seconds) => Wait(TimeSpan.FromSeconds(seconds));

    /// <summary>Runs a frame of the client only. No time passes on the server, and no message arrives.</summary>
    public void StepClient(TimeSpan time) => _game.Step(time);

    /// <summary>Runs the server's part of a frame, and the client's jobs for background threads.</summary>
    public void StepServer(TimeSpan time)
    {
        Server.Time.Advance(time);
        if (!Server.IsHanging)
        {
            Server.Game.Tick();
            Server.Game.TickBattles();
            Server.DeliverMessages();
        }
        _worker.RunJobsNow();
        _contentWorker.RunJobsNow();
    }

    /// <summary>Runs frames until the condition is met.</summary>
    public ClientServerPair WaitUntil(Func<bool> condition, string description)
    {
        // With a server in another process, frames are short but replies take real time, so more frames are allowed.
        for (int frames = Server == null ? 60_000 : 2000; !condition(); frames--)
        {
            if (frames == 0)
                throw new TimeoutException(
                    $"Timed out waiting for {description}. The end of the client's log: {string.Join('\n', Log.TakeLast(5))}"
                );
            RunFrame(FrameTime);
        }
        return this;
    }

    /// <summary>Sends a request as the client does and waits for the reply.</summary>
    public RemoteModel SendRequest(RemoteEventName name, IRemoteData request)
    {
        RemoteModel reply = null;
        GetService<RemoteCommunication>().InvokeEvent(name, request, r => reply = r);
        WaitUntil(() => reply != null, $"the reply to {name}");
        return reply;
    }

    /// <summary>Runs a turn for this player on the server, without a request from the client.</summary>
    public void RunTurn(Action<Turn> action) => Server.Game.RunTurn(GetService<Player>().ID, action);

    /// <inheritdoc cref="RunTurn(Action{Turn})"/>
    public T RunTurn<T>(Func<Turn, T> action) => Server.Game.RunTurn(GetService<Player>().ID, action);

    /// <summary>
    /// Starts the client like the program, and confirms everything until the player is in the town. The downloads of
    /// the first start are already there. To test them, start the <see cref="Client"/> instead.
    /// </summary>
    public ClientServerPair StartGame()
    {
        InstallContent();
        CreateNeighbours();
        Client.Start();
        return WaitForTown();
    }

    void InstallContent()
    {
        if (_keepsFolder || _hasContent)
            return;
        _hasContent = true;
        BuiltContent.InstallTo(_folder);
        ConfigClientLogic.SaveLocalConfig(
            new() { hash = BuiltContent.Game.ConfigurationHash, cache = BuiltContent.Game.ConfigurationJson }
        );
    }

    /// <summary>Copies the bots from a saved game, because creating them at the sign-in takes longer.</summary>
    void CreateNeighbours()
    {
        if (Server != null)
            SavedGame.New.TryLoadCopy(Server.Game, GuestId);
    }

    /// <summary>Confirms all windows and message boxes of the start, until the player is in the town.</summary>
    public ClientServerPair WaitForTown() =>
        WaitForStart(shouldStop: () =>
            {
                if (DialogWindow.IsAnyShowed)
                {
                    PlayerInput.PressKey(Key.Escape);
                    PlayerInput.ReleaseKey(Key.Escape);
                }
                return false;
            })
            .WaitForTownIntroEnd();

    /// <summary>Confirms all windows of the start, until the game has started.</summary>
    /// <param name="shouldStop">Called in every frame. If it returns true, the wait ends early.</param>
    internal ClientServerPair WaitForStart(Func<bool> shouldStop)
    {
        bool hasStarted = false;
        void OnStarted() => hasStarted = true;
        Client.Started += OnStarted;
        WaitUntil(
            () =>
            {
                NewGuestAutomation.ConfirmWindows();
                return shouldStop() || hasStarted;
            },
            "the start of the game"
        );
        Client.Started -= OnStarted;
        return this;
    }

    /// <summary>Waits for the end of the intro that plays whenever the player enters the town.</summary>
    internal ClientServerPair WaitForTownIntroEnd() =>
        WaitUntil(() => SceneObject.FindActiveComponents<CityPresentation>() is [], "the end of the town's intro");

    /// <summary>Waits until the client has reconnected and the town is as it was before.</summary>
    public ClientServerPair WaitForReconnect()
    {
        bool isBack = false;
        using var listening = GetService<GameMessenger>().Subscribe<FastReconnectCompleteSignal>(_ => isBack = true);
        WaitUntil(() => isBack, "the reconnect");
        return Step(30); // Lets the services continue what the lost connection has interrupted.
    }

    /// <summary>Ends the client, and builds a new one on the same device. The caller must start it.</summary>
    public ClientServerPair RestartClient()
    {
        BuildClient();
        return this;
    }

    public void Dispose()
    {
        _runningPair = null;
        _game.Dispose();
        ScreenCapture.Dispose();
        AsyncServices.Worker = _workerBefore;
        AsyncServices.Content = _contentBefore;
        AsyncServices.Http = _httpBefore;
        AsyncServices.Socket = _socketBefore;
        AsyncServices.Datagram = _datagramBefore;
        Clock.WallClock = TimeProvider.System;
        SystemInfo.Current = new();
        Folders.Data = null;
        Localization.Reset();
        ContentSystem.ResetToDefaults();
        ResourceManager.Reset();
        Server?.Dispose();
        if (!_keepsFolder)
            Directory.Delete(_folder, recursive: true);
    }

    void PrepareEnvironment()
    {
        _runningPair = this;
        Folders.Data = _folder;
        SystemInfo.Current = new FixedSystemInfo(_language);
        Prefs.Load(_keepsFolder ? Path.Combine(_folder, "preferences.json") : null);
        TimerController.TimeOffsetInSeconds = 0;
        GameRandom.Source = new(1);
        ContentSystem.ResetToDefaults();
        ResourceManager.Reset();
        // Removes the events of an earlier client, which these services keep for the whole process.
        AppsFlyerController.Reset();
        Dev2DevController.Reset();
        Client = new(BuiltContent.ProgramFolder) { Server = "http://" + _address };
        ContentSystem.Provider = new SharedContentProvider(ContentSystem.Provider, _folder);
        BuildClient();
    }

    void BuildClient()
    {
        Client.RecreateServices();
        string source = Path.Combine(
            ContentBuilder.Program.FindContentFolder(),
            "config",
            "start",
            ResourceConst.GAME_CONFIG_NAME + ".json"
        );
        GetService<SpecialReactiveProperty<GameConfig>>().Value = Json.Read<GameConfig>(File.ReadAllText(source));
        GetService<SpecialReactiveProperty<ClientConfigs>>().Value = BuiltContent.ClientConfigs;
        GetService<SpecialReactiveProperty<ModelSettings>>().Value = BuiltContent.ModelParts;
    }

    void RunFrame(TimeSpan time)
    {
        if (Server == null)
            Thread.Sleep(1);
        else
            StepServer(time);
        _game.Step(time);
        FrameCompleted?.Invoke();
        if (!ExpectsFaults && Faults.Count > 0)
            throw new PlayException($"The client failed: {string.Join('\n', Faults)}");
    }

    /// <summary>Fixed values instead of the real system's, so that the client behaves the same everywhere.</summary>
    sealed class FixedSystemInfo(CultureInfo language) : SystemInfo
    {
        public override CultureInfo Language => language;
        public override float BatteryLevel => 1;
        public override bool IsMemoryLow => false;
    }
}
