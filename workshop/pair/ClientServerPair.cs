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
/// The client and the local server in one process. Nothing arrives on either side, and no time passes, until
/// <see cref="Step"/>: <c>new ClientServerPair().SignIn().Wait(TimeSpan.FromHours(2))</c> takes milliseconds and always goes the
/// same way. What only one feature needs of it is an extension method in that feature's tests.
/// </summary>
public sealed partial class ClientServerPair : IDisposable
{
    internal static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 50.0);
    internal static readonly TimeSpan LongFrameTime = TimeSpan.FromMinutes(1);
    internal static readonly TimeSpan Day = TimeSpan.FromDays(1);

    static ClientServerPair _running;

    readonly Game _game;
    readonly string _address;
    readonly string _folder;
    readonly CultureInfo _language;
    readonly bool _keepsFolder;
    readonly InlineWorkerLane _worker = new();
    readonly InlineWorkerLane _content = new();
    readonly IWorkerLane _workerBefore = Lanes.Worker;
    readonly IWorkerLane _contentBefore = Lanes.Content;
    readonly IHttpLane _httpBefore = Lanes.Http;
    readonly ISocketLane _socketBefore = Lanes.Socket;
    readonly IDatagramLane _datagramBefore = Lanes.Datagram;
    bool _hasContent;

    /// <summary>Both sides live in the test.</summary>
    /// <param name="isDrawn">There is a real window with OpenGL, so that pictures show the world too.</param>
    /// <param name="data">The folder for the client's files, which then outlive the pair.</param>
    /// <param name="language">That of the device, and so of a player's first start.</param>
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
        Clock.Source = new SteadyTime(Server.Time);
        Lanes.Worker = _worker;
        Lanes.Content = _content;
        Lanes.Http = Server.Http;
        Lanes.Socket = Server.Socket;
        Lanes.Datagram = new InlineDatagramLane((_, _, _) => { });
        Prepare();
    }

    /// <summary>The server is a program of its own, reached over real sockets and in real time.</summary>
    public ClientServerPair(string address)
        : this(false, null, "en")
    {
        _address = address;
        Prepare();
    }

    ClientServerPair(bool isDrawn, string data, string language)
    {
        _language = CultureInfo.GetCultureInfo(language);
        _running?.Dispose(); // A test that failed early has left its pair behind; the others should not suffer from it.
        _keepsFolder = data != null;
        _folder = data ?? Directory.CreateTempSubdirectory("korvo-pair-").FullName;
        // Portraits taken without a window are blank, and must not be left to a real game.
        ScreenCapture = new(isDrawn || _keepsFolder);
        _game = new(ScreenCapture);
        Faults = [];
        Log = LogRecorder.Start().Records;
    }

    internal ScreenCapture ScreenCapture { get; }

    public ClientApplication Client { get; private set; }

    /// <summary>Null when the server is another process.</summary>
    public InProcessServer Server { get; }

    /// <summary>The player of this device, who need not have signed in yet.</summary>
    public int GuestId => Server.Game.GetOrCreateGuest(Get<LoginData>().DeviceId);

    /// <summary>Everything that the client has logged.</summary>
    public List<string> Log { get; }

    /// <summary>What has failed inside the client. It also fails the test, unless the test expects it.</summary>
    public RecordedFaults Faults { get; }
    public bool ExpectsFaults { get; set; }

    /// <summary>After every frame.</summary>
    public event Action FrameCompleted;

    /// <summary>A service of the client.</summary>
    public T Get<T>(string id = null) => Game.Project.Resolve<T>(id);

    public ClientServerPair Step(int frames = 1)
    {
        for (; frames > 0; frames--)
            RunFrame(FrameTime);
        return this;
    }

    /// <summary>Lets time pass, in frames of a minute; days and weeks take no more of them than one day.</summary>
    public ClientServerPair Wait(TimeSpan time)
    {
        var frame = time > Day ? time / (Day / LongFrameTime) : LongFrameTime;
        for (; time > TimeSpan.Zero; time -= frame)
            RunFrame(time < frame ? time : frame);
        return this;
    }

    public ClientServerPair Wait(double seconds) => Wait(TimeSpan.FromSeconds(seconds));

    /// <summary>A frame in which the server stands still, and nothing arrives from it.</summary>
    public void StepClient(TimeSpan time) => _game.Step(time);

    /// <summary>The other half of a frame: what goes on beside the client's main thread in the program.</summary>
    public void StepServer(TimeSpan time)
    {
        Server.Time.Advance(time);
        if (!Server.IsHanging)
        {
            Server.Game.Step();
            Server.Game.StepBattles();
            Server.DeliverMessages();
        }
        _worker.WorkAhead();
        _content.WorkAhead();
    }

    /// <summary>Turns frames until something has happened.</summary>
    public ClientServerPair WaitUntil(Func<bool> hasHappened, string what)
    {
        // A real server's frames take a millisecond or more, and the machine may be busy.
        for (int frames = Server == null ? 60_000 : 2000; !hasHappened(); frames--)
        {
            if (frames == 0)
                throw new TimeoutException(
                    $"It never happened: {what}. The client's last words: {string.Join('\n', Log.TakeLast(5))}"
                );
            RunFrame(FrameTime);
        }
        return this;
    }

    /// <summary>Sends a request as the client does and waits for the reply.</summary>
    public RemoteModel SendRequest(RemoteEventName name, IRemoteData request)
    {
        RemoteModel reply = null;
        Get<RemoteCommunication>().InvokeEvent(name, request, r => reply = r);
        WaitUntil(() => reply != null, $"the reply to {name}");
        return reply;
    }

    /// <summary>A turn of this player's that none of his requests has begun.</summary>
    public void RunTurn(Action<Turn> act) => Server.Game.RunTurn(Get<Player>().ID, act);

    /// <inheritdoc cref="RunTurn(Action{Turn})"/>
    public T RunTurn<T>(Func<Turn, T> act) => Server.Game.RunTurn(Get<Player>().ID, act);

    /// <summary>
    /// Starts the client as the program does, and plays along until the player stands in the town. What only the first
    /// start on a device would download and unpack lies there already; to see that, start the <see cref="Client"/>.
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
            new() { hash = BuiltContent.Game.Hash, cache = BuiltContent.Game.Configuration }
        );
    }

    /// <summary>They would move in at the first sign-in, which takes longer than the sign-in itself.</summary>
    void CreateNeighbours()
    {
        if (Server != null)
            SavedGame.New.TryLoadCopy(Server.Game, GuestId);
    }

    /// <summary>Answers what the start asks, message boxes included, until the player stands in the town.</summary>
    public ClientServerPair WaitForTown() =>
        WaitForStart(() =>
            {
                if (DialogWindow.IsAnyShowed)
                    Device.PressKey(Key.Escape);
                return false;
            })
            .WaitForTownIntro();

    /// <summary>Answers what the start asks until the player is in the game, or until something else is enough.</summary>
    internal ClientServerPair WaitForStart(Func<bool> isEnough)
    {
        bool hasStarted = false;
        void Started() => hasStarted = true;
        Client.Started += Started;
        WaitUntil(
            () =>
            {
                Newcomer.Answer();
                return isEnough() || hasStarted;
            },
            "the start of the game"
        );
        Client.Started -= Started;
        return this;
    }

    /// <summary>The town opens anew whenever the player comes into it.</summary>
    internal ClientServerPair WaitForTownIntro() =>
        WaitUntil(() => SceneObject.FindAll<CityPresentation>() is [], "the end of the opening");

    /// <summary>The town stands as it was before the connection was lost.</summary>
    public ClientServerPair WaitForReconnect()
    {
        bool isBack = false;
        using var listening = Get<GameMessenger>().Subscribe<FastReconnectCompleteSignal>(_ => isBack = true);
        return WaitUntil(() => isBack, "the reconnect").Step(30);
    }

    /// <summary>Ends the client and starts it again on the same device.</summary>
    public ClientServerPair Restart()
    {
        Start();
        return this;
    }

    public void Dispose()
    {
        _running = null;
        _game.Dispose();
        ScreenCapture.Dispose();
        Lanes.Worker = _workerBefore;
        Lanes.Content = _contentBefore;
        Lanes.Http = _httpBefore;
        Lanes.Socket = _socketBefore;
        Lanes.Datagram = _datagramBefore;
        Clock.Source = TimeProvider.System;
        Machine.Current = new();
        Folders.Data = null;
        Localization.Reset();
        ContentSystem.ResetProgram();
        ResourceManager.Reset();
        Server?.Dispose();
        if (!_keepsFolder)
            Directory.Delete(_folder, true);
    }

    void Prepare()
    {
        _running = this;
        Folders.Data = _folder;
        Machine.Current = new QuietMachine(_language);
        Prefs.Open(_keepsFolder ? Path.Combine(_folder, "preferences.json") : null);
        TimerController.TimeOffsetInSeconds = 0;
        Dice.Source = new(1);
        ContentSystem.ResetProgram();
        ResourceManager.Reset();
        // Events wait for these services as long as the process lives; those of an earlier client are not this one's.
        AppsFlyerController.Reset();
        Dev2DevController.Reset();
        Client = new(BuiltContent.Program) { Server = "http://" + _address };
        ContentSystem.Provider = new SharedContentProvider(ContentSystem.Provider, _folder);
        Start();
    }

    void Start()
    {
        Client.Build();
        string source = Path.Combine(
            ContentBuilder.Program.FindSources(),
            "config",
            "start",
            ResourceConst.GAME_CONFIG_NAME + ".json"
        );
        Get<SpecialReactiveProperty<GameConfig>>().Value = Json.Read<GameConfig>(File.ReadAllText(source));
        Get<SpecialReactiveProperty<ClientConfigs>>().Value = BuiltContent.ClientConfigs;
        Get<SpecialReactiveProperty<ModelSettings>>().Value = BuiltContent.Parts;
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

    /// <summary>The client lives the same life on every machine.</summary>
    sealed class QuietMachine(CultureInfo language) : Machine
    {
        public override CultureInfo Language => language;
        public override float BatteryLevel => 1;
        public override bool IsMemoryLow => false;
    }
}
