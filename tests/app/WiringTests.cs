/*
 * Starts a client and a server as a pair and checks how the client's services are put together and
 * how it changes scenes. The first tests resolve services from the global container and the city's
 * container and compare their order, identity and ids. The later ones restart the client, enter
 * the city and let a scene change fail, watching signals, progress and windows on the way.
 * StartGame has to come before a test reads Game.GlobalContainer or City, and both can be replaced
 * while a test runs.
 */
namespace Korvo.Tests.App;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.SceneManagment;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>The dependency containers of the project and the city, and the change from one scene to another.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class WiringTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so each test gets a pair of its
    /// own, which Dispose ends.
    /// </summary>
    readonly ClientServerPair _pair = new();

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// The container is looked up again on each access. After a transition this returns the new
    /// one, so a test that wants to compare has to store the old one first.
    /// </summary>
    static Container City => Scenes.Find("Scene_City").Container;

    /// <summary>The container's own services with a certain interface, in the order of their calls.</summary>
    internal static string GetOwnServiceNames<T>(Container place) =>
        GetTypeNames(place.ResolveAll<T>().Except(Game.GlobalContainer.ResolveAll<T>()));

    static string GetTypeNames<T>(IEnumerable<T> services) =>
        string.Join(' ', services.Select(service => service.GetType().Name));

    [Fact]
    public void Each_frame_processes_replies_before_it_sends_requests_and_dispatches_events()
    {
        _pair.StartGame();
        // The order in which ResolveAll returns the services is taken as the order of their calls.
        // Only the first three places are fixed here, so a further service may follow them but not
        // come between them.
        var servicesInOrderOfCalls = Game.GlobalContainer.ResolveAll<ITickable>().ToList();
        Assert.IsType<AsyncDeserialize>(servicesInOrderOfCalls[0]); // Processes the replies.
        Assert.IsType<RemoteCommunication>(servicesInOrderOfCalls[1]); // Sends the requests.
        Assert.IsType<MetaClientHandler>(servicesInOrderOfCalls[2]); // Dispatches the events.
    }

    [Fact]
    public void The_services_of_the_city_tick_in_a_fixed_order()
    {
        _pair.StartGame();
        // Except keeps the order of the city's list while it removes the services of the project,
        // so a changed order of bindings shows up in this string.
        Assert.Equal("CityClientHandler CityCameraHelper UIVisibleChanger", GetOwnServiceNames<ITickable>(City));
    }

    [Fact]
    public void Only_the_MainScreenWaiter_works_at_the_end_of_each_frame()
    {
        _pair.StartGame();
        Assert.IsType<MainScreenWaiter>(Assert.Single(Game.GlobalContainer.ResolveAll<ILateTickable>()));
    }

    [Fact]
    public void The_scenes_of_the_city_share_one_container_and_find_all_their_models_and_settings()
    {
        _pair.StartGame();
        // The persistent scene is left out, because the shared container is expected of the other
        // scenes only.
        Assert.All(Scenes.All.Where(scene => scene != Scenes.Persistent), scene => Assert.Same(City, scene.Container));

        // A building without a model, or a scene without its renderer settings, would be reported like this.
        Assert.DoesNotContain(_pair.Log, line => line.StartsWith("HARDWARE ERROR"));
    }

    [Fact]
    public void Services_that_exist_twice_are_distinguished_by_id()
    {
        var models = new[]
        {
            typeof(PlayerAccountInfo),
            typeof(PlayerHouses),
            typeof(UnitStorage),
            typeof(ArtifactsStorage),
        };
        // Resolving without an id and with the id "Public" has to give two objects. If both gave
        // the same one, a change to one model would show up in the other.
        foreach (var model in models)
            Assert.NotSame(Game.GlobalContainer.Resolve(model), Game.GlobalContainer.Resolve(model, "Public"));
        Assert.NotSame(
            _pair.GetService<WebSocketClient>("MetaSocket"),
            _pair.GetService<WebSocketClient>("BattleSocket")
        );
        Assert.Throws<BindingException>(() => _pair.GetService<WebSocketClient>()); // Both sockets have an id.
    }

    [Fact]
    public void A_restart_keeps_the_log_outputs()
    {
        Type[] sinks =
        [
            typeof(LogLogicEngine),
            typeof(LogLogicQuibrelLog),
            typeof(LogLogicAppsFlyer),
            typeof(LogLogicDev2Dev),
            typeof(ConsoleLogLogic),
        ];
        // The handler below runs once for each line that the console output reports, so after one
        // call of Log the counter tells how many outputs are registered.
        int lines = 0;
        void CountLine(string line) => lines++;
        // Two restarts in a row would show an output that is lost, or added again, with each new
        // client.
        _pair.RestartClient().RestartClient();
        Assert.All(sinks, sink => Assert.True(VantorLog.IsHaveLogic(sink)));

        // A second console output would count the line twice.
        ConsoleLogLogic.OnLogReceived += CountLine;
        ConsoleLogLogic.ChangeLogMode(); // Turns the console output on.
        VantorLog.Log(LogCategory.UI, "once");
        // The mode and the event are static and outlive this test, so the mode is switched back
        // and the handler removed before the assertion, which might throw.
        ConsoleLogLogic.ChangeLogMode(); // And off again.
        ConsoleLogLogic.OnLogReceived -= CountLine;
        Assert.Equal(1, lines);
    }

    [Fact]
    public void Entering_the_city_runs_its_steps_behind_the_loading_screen()
    {
        _pair.StartGame();
        var before = City;
        var steps = new List<string>();
        // Set by the callback given to TransitToCity, which marks the end of the transition.
        var isThere = false;
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TaskSignal>(signal =>
            {
                // The signal is also raised for tasks in other states, so only started ones are
                // recorded. Scene and loading window tasks are listed by their first parameter,
                // which tells which scene is opened and whether the window is shown or hidden; the
                // others by name.
                if (signal.TaskData.IsStarted)
                    steps.Add(
                        signal.TaskData is OpenSceneTask or LoadingWindowTask
                            ? signal.TaskData.TaskParameters[0]
                            : signal.TaskData.TaskName
                    );
            });
        // Removes what StartGame may have left, so that the progress of 0 read below belongs to
        // the new transition.
        _pair.GetService<ProgressProvider>().UnregisterAllByType(ProgressType.LoadingScene);

        _pair.GetService<SceneTransitorHelper>().TransitToCity(showFade: true, "TownScreenNode", () => isThere = true);
        Assert.Equal(0, _pair.GetService<ProgressProvider>().GetProgress(ProgressType.LoadingScene, ""));
        _pair.WaitUntil(() => steps.Contains("Scene_Labyrinth"), "the first half of the steps");
        // Scene_Labyrinth is the ninth of the fifteen steps expected below. Eight finished steps
        // would be 8 / 15 = 0.53 and nine would be 0.6, both within the range.
        Assert.InRange(_pair.GetService<SceneTransitor>().Progress, 0.5f, 0.67f);
        // The extra frames let the last step and the windows settle before they are compared.
        _pair.WaitUntil(() => isThere, "the city").Step(60);

        Assert.Equal(
            "True ClearBeforeTransitSceneTask ResetTimeScaleTask Scene_City_View LoadAudioBanksTask UnloadAudioBankTask Scene_Profile Scene_PhotoStudio "
                + "Scene_Labyrinth Scene_MiniGame Scene_City WaitingEvent WaitUINodeTask ExecuteMethodTask False",
            string.Join(' ', steps)
        );
        Assert.NotSame(before, City);
        // Null means that no progress is registered any more, unlike the 0 at the start of the
        // transition.
        Assert.Null(_pair.GetService<ProgressProvider>().GetProgress(ProgressType.LoadingScene, ""));
        Assert.Equal(
            [
                "CityScreenView",
                "CityVignetteScreenView",
                "CrossView",
                "CurrencyScreenView",
                "SideMenuView",
                "TopBarView",
                "TownScreenView",
            ],
            Screen.Windows
        );
    }

    [Fact]
    public void A_failed_scene_change_shows_a_message_and_returns_to_the_town()
    {
        _pair.StartGame();
        // Stored now, because the restart at the end replaces the global container.
        var servicesBefore = Game.GlobalContainer;
        bool hasWaitingBattleStarted = false;
        var scenes = _pair.GetService<SceneTransitorHelper>();
        // Arrived stands for a battle that waits for its scene. The scene name below does not
        // exist, so this must not be called.
        scenes.Arrived = () => hasWaitingBattleStarted = true;
        scenes.TransitToBattle(
            showFade: true,
            waitForUnitsLoad: true,
            isReplay: false,
            battleScene: "Scene_Nowhere",
            waitUINodeName: "",
            battleType: "DUEL",
            onLoadingComplete: null
        );
        _pair.WaitUntil(() => DialogWindow.IsAnyShowed, "the message").Step(30);
        Assert.False(hasWaitingBattleStarted);
        new Driver(_pair).CheckScreen("Broken transition");

        _pair.WaitForTown(); // Also confirms the message.
        Assert.NotSame(servicesBefore, Game.GlobalContainer); // The client has restarted.
    }
}
