namespace Korvo.Tests;

using System.Numerics;
using System.Text;
using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Tests.Logging;
using Korvo.Tests.Server;
using Korvo.UI;
using static Korvo.Const.SocialConst;

/// <summary>
/// The client and the local server in one process. Nothing arrives on either side, and no time passes, until <see cref="Step"/>:
/// <c>new Pair().SignIn().Wait(TimeSpan.FromHours(2))</c> takes milliseconds and always goes the same way.
/// </summary>
public sealed class Pair : IDisposable
{
    static readonly TimeSpan Frame = TimeSpan.FromSeconds(1 / 50.0), LongFrame = TimeSpan.FromMinutes(1);

    static Pair _running;

    readonly Eye _eye = new();
    readonly Game _game;
    readonly string _address, _folder = Directory.CreateTempSubdirectory("korvo-pair-").FullName;
    readonly (IWorkerLane, IWorkerLane, IHttpLane, ISocketLane, IDatagramLane) _lanes = (Lanes.Worker, Lanes.Content, Lanes.Http, Lanes.Socket, Lanes.Datagram);

    /// <summary>Both sides live in the test.</summary>
    public Pair(InlineServer server = null)
    {
        _game = NewGame(_eye);
        Server = server ?? new(content: BuiltContent.Game);
        _address = Server.Game.Address;
        Clock.Source = Server.Time;
        (Lanes.Worker, Lanes.Content) = (new InlineWorkerLane(), new InlineWorkerLane());
        (Lanes.Http, Lanes.Socket, Lanes.Datagram) = (Server.Http, Server.Socket, new InlineDatagramLane((_, _, _) => { }));
        Prepare();
    }

    /// <summary>The server is a program of its own, reached over real sockets and in real time.</summary>
    public Pair(ServerProcess server)
    {
        _game = NewGame(_eye);
        _address = server.Address;
        Prepare();
    }

    public ClientApplication Client { get; private set; }

    /// <summary>Null when the server is another process.</summary>
    public InlineServer Server { get; }

    /// <summary>Everything that the client has logged.</summary>
    public List<string> Log { get; } = LogRecorder.Start().Records;

    /// <summary>What has failed inside the client. It also fails the test, unless the test expects it.</summary>
    public RecordedFaults Faults { get; } = [];
    public bool ExpectsFaults { get; set; }

    /// <summary>A service of the client.</summary>
    public T Get<T>(string id = null) => Game.Project.Resolve<T>(id);

    public Pair Step(int frames = 1)
    {
        for (; frames > 0; frames--) Turn(Frame);
        return this;
    }

    /// <summary>Lets time pass, in long frames.</summary>
    public Pair Wait(TimeSpan time)
    {
        for (; time > TimeSpan.Zero; time -= LongFrame) Turn(time < LongFrame ? time : LongFrame);
        return this;
    }

    /// <summary>Turns frames until something has happened.</summary>
    public Pair Until(Func<bool> hasHappened, string what)
    {
        // A real server's frames take a millisecond or more, and the machine may be busy.
        for (int frames = Server == null ? 60_000 : 2000; !hasHappened(); frames--)
        {
            if (frames == 0) throw new TimeoutException($"It never happened: {what}. The client's last words: {string.Join('\n', Log.TakeLast(5))}");
            Turn(Frame);
        }
        return this;
    }

    /// <summary>Sends a request as the client does and waits for the reply.</summary>
    public RemoteModel Ask(RemoteEventName name, IRemoteData request)
    {
        RemoteModel reply = null;
        Get<RemoteCommunication>().InvokeEvent(name, request, r => reply = r);
        Until(() => reply != null, $"the reply to {name}");
        return reply;
    }

    /// <summary>Goes from discovery to the first scene.</summary>
    public Pair SignIn()
    {
        Assert.Equal("", TrySignIn());
        return this;
    }

    /// <summary>The same where it may fail: returns the error, or an empty text.</summary>
    public string TrySignIn()
    {
        FindServer();
        string error = GetToken();
        if (error == "") error = Login();
        if (error != "") return error;
        Assert.Equal(ServerError.OK, Ask(RemoteEventName.player_stage, new PlayerStageDTO { Token = Get<MetaServerToken>().Token }).Error);
        Until(() => Get<InitialGameScene>().GameScene.HasValue, "the first scene");
        return "";
    }

    /// <summary>Starts the client as the program does, and plays along until the player stands in the town.</summary>
    public Pair Play()
    {
        Client.Start();
        return UntilInTown();
    }

    /// <summary>Answers what the start asks, message boxes included, until the player stands in the town.</summary>
    public Pair UntilInTown()
    {
        bool isInTown = false;
        void Started() => isInTown = true;
        Client.Started += Started;
        Until(() =>
        {
            Newcomer.Answer();
            if (DialogWindow.IsAnyShowed) Device.PressKey(Key.Escape);
            return isInTown;
        }, "the town");
        Client.Started -= Started;
        return this;
    }

    /// <summary>Saves a picture of what the player sees, and makes sure that he can read it.</summary>
    public Pair See(string name)
    {
        _eye.See(name, () => Turn(Frame));
        foreach (var label in SceneObject.FindAll<Label>())
            Assert.False(label.Text.EndsWith(" null"), $"{name}: there is no text \"{label.Text}\".");
        return this;
    }

    /// <summary>All that is written on the screen, whether something lies over it or not.</summary>
    public static string[] ShownTexts => [.. SceneObject.FindAll<Label>().Where(label => label.Object.ActiveInHierarchy).Select(label => label.Text)];

    /// <summary>Clicks where the words stand, so whatever lies over them gets the click.</summary>
    public Pair Click(string text)
    {
        var label = SceneObject.FindAll<Label>().Single(label => label.Object.ActiveInHierarchy && label.Text == text).Object.Rect;
        Device.MovePointer(UiSpace.ToScreen(label.ToWorld(new Vector3(label.Rect.Center, 0))));
        Device.PressPointer();
        Device.ReleasePointer();
        return Step(2);
    }

    /// <summary>Ends the client and starts it again on the same device.</summary>
    public Pair Restart()
    {
        Start();
        return this;
    }

    public void Dispose()
    {
        _running = null;
        _game.Dispose();
        (Lanes.Worker, Lanes.Content, Lanes.Http, Lanes.Socket, Lanes.Datagram) = _lanes;
        Clock.Source = TimeProvider.System;
        Machine.Current = new();
        Folders.Data = null;
        Localization.Reset();
        ContentSystem.ResetProgram();
        ResourceManager.Reset();
        Server?.Dispose();
        Directory.Delete(_folder, true);
    }

    /// <summary>A test that failed early has left its pair behind; the others should not suffer from it.</summary>
    static Game NewGame(Eye eye)
    {
        _running?.Dispose();
        return new(eye);
    }

    void Prepare()
    {
        _running = this;
        Folders.Data = _folder;
        Machine.Current = new QuietMachine();
        Prefs.Open();
        TimerController.TimeOffsetInSeconds = 0;
        ContentSystem.ResetProgram();
        ResourceManager.Reset();
        Client = new(BuiltContent.Program) { Server = "http://" + _address };
        Start();
    }

    void Start()
    {
        Client.Build();
        string source = Path.Combine(ContentBuilder.Program.FindSources(), "config", "start", ResourceConst.GAME_CONFIG_NAME + ".json");
        Get<SpecialReactiveProperty<GameConfig>>().Value = Json.Read<GameConfig>(File.ReadAllText(source));
        Get<SpecialReactiveProperty<ClientConfigs>>().Value = BuiltContent.Looks;
    }

    void Turn(TimeSpan time)
    {
        if (Server == null) Thread.Sleep(1);
        else
        {
            Server.Time.Advance(time);
            Server.Game.Step();
            Server.Socket.Deliver();
        }
        _game.Step(time);
        if (!ExpectsFaults) Assert.Empty(Faults);
    }

    void FindServer()
    {
        var (hosts, config) = (Get<HostController>(), Get<SpecialReactiveProperty<GameConfig>>().Value);
        hosts.Init();
        HttpReply reply = null;
        string path = config.RealmPaths[0], question = Json.Write(new { Version = config.CurrentVersion, Revision = config.VersionCode });
        Lanes.Http.Send(new()
        {
            Method = "POST", Url = $"{path}/{config.StatusServerSubPath}?isLocal=False", Body = Encoding.UTF8.GetBytes(question)
        }, r => reply = r);
        Until(() => reply != null, "discovery");
        var found = Json.Read<ServerMetadata>(reply.Text);
        hosts.SetCurrentRealm(path);
        hosts.SetRealmType(found.Environment);
        hosts.UpdateHostData(found);
    }

    string GetToken()
    {
        string error = null;
        var request = new AuthRequestModel
        {
            AppId = Get<HostController>().CurrentConnectData.Host.AppId, Credential = new(CredentialType.DEVICE, Get<LoginData>().DeviceId)
        };
        Get<MetaServerInitController>().AsyncUpdateTokenIfNeed(request, e => error = e);
        Until(() => error != null, "the token");
        return error;
    }

    string Login()
    {
        var hosts = Get<HostController>();
        hosts.UpdateRealmData();
        Until(() => hosts.CurrentConnectData.IsRealmAvailable, "an open realm");

        string error = null;
        using var loggedIn = Get<GameMessenger>().Subscribe<LoginSignal>(_ => error ??= "");
        var login = new LoginDto { DeviceCode = new DeviceCode().Code, ConfigCode = ConfigClientLogic.GetClientHash() };
        Get<MetaServerInitController>().Connect(hosts.CurrentConnectData.Realm.Host, login, (message, _) => error = message);
        Until(() => error != null, "the login");
        return error;
    }

    /// <summary>The client lives the same life on every machine.</summary>
    sealed class QuietMachine : Machine
    {
        public override float BatteryLevel => 1;
        public override bool IsMemoryLow => false;
    }
}
