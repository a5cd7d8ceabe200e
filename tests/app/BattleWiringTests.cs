/*
 * Checks which services a battle's dependency container and the containers of its units provide,
 * and in which order these containers tick and end. Each test calls EnterBattle, which stores an
 * invitation and then loads a scene, and gets the container of that scene. Spawn creates units in
 * that container through its entity factory, and AddProbe binds recorders that write their ticks
 * and ends to the shared list _turns. The scene tests at the end read _sceneMessages instead, and
 * step the game frame by frame to see when a battle is announced.
 */
namespace Korvo.Tests.App;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Const.Battle;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Net;
using Korvo.SceneManagment;

/// <summary>The dependency containers of a battle and of its units.</summary>
public sealed class BattleWiringTests()
    : SceneFixture(
        ("Scene_Battle.xml", Scene),
        ("Scene_Replay.xml", Scene),
        ("Hud.xml", Hud),
        ("Effects.json", """{ "BloodFxAddress": { "Asset": "Nothing" }, "BloodSplash": { "Asset": "Nothing" } }"""),
        ("DummyUnit_battle.xml", """<Object at="0 0 0"/>"""),
        ("Panel.xml", """<Object is="BattleUnitIndicators"/>"""),
        ("Damage.xml", """<Object is="DamageIndicator"/>"""),
        ("Heal.xml", """<Object is="BuffIndicator"/>"""),
        ("BattleGrid.xml", "<Object/>"),
        ("Nothing.xml", "<Object/>"),
        ("Marker.xml", """<Object is="BattleSceneLoadCompleted"/>""")
    )
{
    /// <summary>
    /// Serves as both Scene_Battle and Scene_Replay, so whatever differs between a live battle and
    /// a replay comes from the type in the invitation. Some attributes name an object of the scene,
    /// such as camera3d="Camera", and others one of the files given to the fixture, such as
    /// sceneCanvas="Hud" for Hud.xml.
    /// </summary>
    const string Scene = """
        <Scene>
          <Object name="Services" is="CameraDirectorInstaller BattleInstaller BattleUnitServices BattleFieldServices SceneInstaller SceneContext"
              camera3d="Camera" director="Camera" sceneCanvas="Hud" sceneLoadCompleted="Marker"
              grids="Field" ghosts="Field" creator="Field" outlines="Field" effects="Effects" spellMark="SpellMark"/>
          <SpellDragble name="SpellMark" at="0 0 0"/>
          <CameraDirectorData at="0 0 0"/>
          <RoundsData name="Field" is="GridArenaCreator GridVisualManager GhostsController GhostsCreator GhostShaderControllerData" ghost="Nothing" at="0 0 0">
            <Set field="Rounds"><Item Grid="Field"/></Set>
          </RoundsData>
          <Camera name="Camera" at="0 0 0"><Add is="CameraDirector" camera="this"/></Camera>
        </Scene>
        """;

    /// <summary>
    /// BattleUiLinks is inactive here, and its camera2d is what
    /// Interface_services_are_bound_once_the_canvas_is_loaded expects to resolve by the name
    /// HudCamera.
    /// </summary>
    const string Hud = """
        <Canvas is="SceneCanvas">
          <Object is="BattleUiLinks" camera2d="HudCamera" unitIndicators="Panel" damageIndicator="Damage" buffIndicator="Heal" active="no"/>
          <Camera name="HudCamera" at="0 0 0"/>
        </Canvas>
        """;

    /// <summary>
    /// Shared by the probes of all containers, so the order of the entries is the order of the
    /// calls across containers. xUnit creates a new instance of the class for each test case, so
    /// the list starts empty.
    /// </summary>
    readonly List<string> _turns = [];

    /// <summary>
    /// Records its name when its container ticks, and "end of" plus its name when its container is
    /// disposed. The tests tell both kinds of entries apart by this prefix, so the name of a probe
    /// must not start with "end".
    /// </summary>
    sealed class Probe(string name, List<string> turns) : ITickable, IDisposable
    {
        public void Tick() => turns.Add(name);

        public void Dispose() => turns.Add("end of " + name);
    }

    /// <summary>
    /// Makes visible when injection reaches a component: Entity stays null until Construct has been
    /// called.
    /// </summary>
    sealed class BodyPart : Component
    {
        public BattleEntity Entity;

        [Inject]
        void Construct(BattleEntity entity) => Entity = entity;
    }

    /// <summary>
    /// Enters a battle of the given type and returns its container. A second call within a test
    /// replaces the first battle.
    /// </summary>
    Container EnterBattle(BattleType type)
    {
        // The invitation has to be there before the scene is loaded, because the type decides
        // which message handlers the battle gets. The mission name is later resolved from the
        // container.
        _pair.GetService<PrepareBattleModel>().Invite = new()
        {
            Type = type,
            TeamId = 1,
            Team = BattleTeamEnum.TEAM_ONE,
            MissionName = "camp_1_1",
        };
        // Every type but replay uses Scene_Battle. The two names also tell the scenes apart in
        // _sceneMessages, where they follow the "@".
        return LoadScene(type == BattleType.replay ? "Scene_Replay" : "Scene_Battle");
    }

    /// <summary>
    /// The parent is marked as injected later, so that parts added to the body stay without
    /// services until a unit is created from it. Without the mark, they would be injected as soon
    /// as they are added, as the sword is in
    /// The_parts_of_a_body_get_their_services_when_its_unit_is_created.
    /// </summary>
    static SceneObject NewBody() => new("body", new SceneObject("pool") { IsInjectedLater = true }.Transform);

    /// <summary>Creates a unit, and returns the object that has the unit's container.</summary>
    static SceneObject Spawn(Container battle, string id, SceneObject body = null)
    {
        // Tests that do not look at the body leave it out and get an empty one.
        body ??= NewBody();
        Assert.Equal(
            id,
            battle
                .Resolve<ServerBattleEntity.BattleEntityFactory>()
                .Create(body, Vector3.One, new() { Id = id, TeamId = 1 })
                .Entity.Id
        );
        // Create has moved the body from its pool to a new object named BattleEntity, so the
        // parent must be read after the call. Before it, the parent would be the pool, which is
        // not the unit.
        var unit = body.Transform.Parent.Object;
        Assert.Equal("BattleEntity", unit.Name);
        return unit;
    }

    /// <summary>
    /// Binds a probe, with its name as the id, to a container that is already in use.
    /// WithInterfaces lets the container find it as ITickable and IDisposable, and Start comes
    /// after the binding so that it includes the probe.
    /// </summary>
    void AddProbe(Container container, string name)
    {
        container.BindInstance(new Probe(name, _turns), name).WithInterfaces();
        container.Start();
    }

    /// <summary>
    /// The second round shows that a later battle registers its models again after the first one
    /// has removed them.
    /// </summary>
    [Fact]
    public void Battle_models_are_available_by_path_only_during_the_battle()
    {
        var paths = _pair.GetService<IDataProvider>();
        for (int i = 0; i < 2; i++)
        {
            var battle = EnterBattle(BattleType.replay);
            Assert.Same(
                battle.Resolve<BattleLogsModel>().RoundBattleLogs,
                paths.GetData("BattleLogsModel.RoundBattleLogs")
            );
            // Ends the battle without loading another scene, so the path must disappear through
            // the disposal of the container alone.
            battle.Dispose();
            Assert.Null(paths.GetData("BattleLogsModel.RoundBattleLogs"));
        }
        // Data of the project does not belong to the battle, and stays available by its path.
        Assert.NotNull(paths.GetData("Player.AccountInfo"));
    }

    /// <summary>
    /// The handlers are compared in order, so the one for the battle server must also come first.
    /// </summary>
    [Fact]
    public void A_live_battle_has_message_handlers_for_the_battle_server_and_the_meta_server()
    {
        var battle = EnterBattle(BattleType.DUEL);

        // Both look for new messages in each frame.
        Assert.Equal(
            [nameof(BattleClientHandler), nameof(BattleClientToMetaHandler)],
            GetMessageHandlers<ITickable>(battle)
        );
        // BattleClientToMetaHandler is ready as soon as it has been created.
        Assert.Equal([nameof(BattleClientHandler)], GetMessageHandlers<IInitializable>(battle));
    }

    [Fact]
    public void A_replay_has_a_message_handler_of_its_own_and_none_for_a_server()
    {
        var battle = EnterBattle(BattleType.replay);

        // Its initialization starts a timer that plays the recorded messages.
        Assert.Equal([nameof(BattleClientHandlerReplay)], GetMessageHandlers<IInitializable>(battle));
        // Handlers for a server would look for new messages in each frame.
        Assert.Empty(GetMessageHandlers<ITickable>(battle));
    }

    /// <summary>The names of the battle's message handlers that have a certain interface.</summary>
    static IEnumerable<string> GetMessageHandlers<T>(Container battle) =>
        WiringTests.GetOwnServiceNames<T>(battle).Split(' ').Where(name => name.StartsWith("BattleClient"));

    /// <summary>
    /// What both kinds of battle have in common, in contrast to the message handlers, which differ.
    /// </summary>
    [Theory, InlineData(BattleType.DUEL), InlineData(BattleType.replay)]
    public void A_battle_and_a_replay_provide_their_mission_and_camera(BattleType type)
    {
        var battle = EnterBattle(type);
        Assert.Equal("camp_1_1", battle.Resolve<string>("MissionName"));
        Assert.Equal(Camera.Main, battle.Resolve<Camera>("camera3d"));
        Assert.True(_pair.GetService<SceneManager>().IsUIGraphInBattleMode);
    }

    /// <summary>
    /// Enters a battle with three units. From then on, the project, the battle and the units record when they tick and
    /// end.
    /// </summary>
    void EnterRecordedBattle(out SceneObject secondUnit)
    {
        // The units are created in the order a, b, c, and
        // The_project_ticks_first_then_the_battle_and_then_its_units expects their ticks in this
        // order.
        var battle = EnterBattle(BattleType.DUEL);
        var first = Spawn(battle, "a");
        secondUnit = Spawn(battle, "b");
        var third = Spawn(battle, "c");

        // Bound in reverse order, because the order must depend on the containers only.
        AddProbe(third.Container, "third");
        AddProbe(secondUnit.Container, "second");
        AddProbe(first.Container, "first");
        AddProbe(battle, "battle");
        AddProbe(Game.GlobalContainer, "project");
    }

    [Fact]
    public void The_project_ticks_first_then_the_battle_and_then_its_units()
    {
        EnterRecordedBattle(out var secondUnit);
        _pair.Step();
        Assert.Equal(["project", "battle", "first", "second", "third"], _turns);

        _turns.Clear();
        // The container of a unit ends together with its object. "end of second" is therefore
        // recorded before the ticks of the next frame, and the second probe is missing from them.
        secondUnit.Destroy();
        _pair.Step();
        Assert.Equal(["end of second", "project", "battle", "first", "third"], _turns);
    }

    [Fact]
    public void Replacing_the_scene_ends_the_units_and_then_the_battle_but_not_the_project()
    {
        EnterRecordedBattle(out var secondUnit);
        secondUnit.Destroy(); // It must not end a second time.
        LoadScene("Empty", SceneLoadMode.Additive); // A second scene of the battle ends with it.
        LoadScene("Empty");
        // Loading scenes can take frames in which the probes tick, so the ends have to be picked
        // out from among the ticks.
        var ends = _turns.Where(turn => turn.StartsWith("end")).ToList();
        // The last end is left out here, because it must be that of the battle, which is checked
        // below. The others are sorted, so the units may end in any order, but each of them
        // exactly once.
        Assert.Equal(["end of first", "end of second", "end of third"], ends.SkipLast(1).Order());

        // The battle ends last. From then on, only the project still ticks.
        Assert.Equal(["end of battle", "project"], _turns[^2..]);
        _turns.Clear();
        _pair.Step();
        Assert.Equal(["project"], _turns);
    }

    /// <summary>
    /// The additional scene has to come first: loading with SceneLoadMode.Single replaces the
    /// battle, and there would be no container left to share.
    /// </summary>
    [Fact]
    public void An_additional_scene_shares_the_container_of_the_battle_and_a_new_scene_has_its_own()
    {
        var battle = EnterBattle(BattleType.DUEL);
        Assert.Same(battle, LoadScene("Empty", SceneLoadMode.Additive));
        Assert.NotSame(battle, LoadScene("Empty", SceneLoadMode.Single));
    }

    /// <summary>
    /// The mode is kept by a service of the project, which outlives the battle, so it has to be
    /// reset when the battle ends.
    /// </summary>
    [Fact]
    public void The_battle_mode_of_the_screens_ends_with_the_battle()
    {
        EnterBattle(BattleType.DUEL);
        Assert.True(_pair.GetService<SceneManager>().IsUIGraphInBattleMode);
        LoadScene("Empty");
        Assert.False(_pair.GetService<SceneManager>().IsUIGraphInBattleMode);
    }

    [Fact]
    public void The_parts_of_a_body_get_their_services_when_its_unit_is_created()
    {
        var battle = EnterBattle(BattleType.DUEL);
        var body = NewBody();
        // Added while the body is still in its pool, so that it is the creation of the unit that
        // injects it, not AddComponent.
        var hand = new SceneObject("hand", body.Transform).AddComponent<BodyPart>();
        hand.Object.SetActive(false); // Hidden parts get their services, too.
        Assert.Null(hand.Entity);

        // The body gets a parent, which has the container of the unit.
        var unit = Spawn(battle, "a", body);
        Assert.Same(unit.Container.Resolve<BattleEntity>(), hand.Entity);

        // A part that is added later gets its services at once.
        var sword = new SceneObject("sword", hand.Transform).AddComponent<BodyPart>();
        Assert.Same(hand.Entity, sword.Entity);
    }

    /// <summary>
    /// A message sent through the messenger of a unit can reach subscribers of the whole battle,
    /// because all three containers return the same instance. The entity must differ, or the units
    /// would share their state.
    /// </summary>
    [Fact]
    public void Each_unit_has_its_own_entity_and_shares_the_services_of_the_battle()
    {
        var battle = EnterBattle(BattleType.DUEL);
        var unit = Spawn(battle, "a").Container;
        var otherUnit = Spawn(battle, "b").Container;
        Assert.NotSame(unit.Resolve<BattleEntity>(), otherUnit.Resolve<BattleEntity>());
        Assert.Same(battle.Resolve<BattleMessenger>(), unit.Resolve<BattleMessenger>());
        Assert.Same(battle.Resolve<BattleMessenger>(), otherUnit.Resolve<BattleMessenger>());
    }

    /// <summary>
    /// Spawn gives the stone team 1, which is also the team in the invitation. The result is Enemy
    /// nevertheless, so it does not come from comparing teams.
    /// </summary>
    [Fact]
    public void An_object_that_is_not_a_unit_counts_as_an_enemy() =>
        Assert.Equal(
            TeamAttitude.Enemy,
            Spawn(EnterBattle(BattleType.DUEL), "stone").Container.Resolve<TeamAttitude>()
        );

    /// <summary>
    /// The camera is resolved within the signal's handler, which proves that it is bound by the
    /// time the signal is sent. The list would have two entries if the signal came twice.
    /// </summary>
    [Fact]
    public void Interface_services_are_bound_once_the_canvas_is_loaded()
    {
        var battle = EnterBattle(BattleType.DUEL);
        var cameras = new List<string>();
        battle
            .Resolve<BattleMessenger>()
            .Subscribe<BattleUiInitializedSignal>(_ => cameras.Add(battle.Resolve<Camera>("camera2d").Name));
        // The canvas is loaded over several frames after the scene, so directly after EnterBattle
        // its camera is not bound yet.
        Assert.Throws<BindingException>(() => battle.Resolve<Camera>("camera2d"));
        _pair.Step(20);
        Assert.Equal(["HudCamera"], cameras);
    }

    // A battle sends two messages: "BattleSceneLoadComplete" when it is loaded, and "SceneLoadComplete" when it appears.

    [Fact]
    public void A_replay_appears_as_soon_as_it_is_loaded()
    {
        // An upper limit: if no message arrives, the loop ends and the assertion fails, instead of
        // waiting forever.
        const int framesForLoading = 20;
        EnterBattle(BattleType.replay);
        // Stops in the first frame that brings a message, so both messages must have come in that
        // same frame.
        for (int frame = 0; frame < framesForLoading && _sceneMessages.Count == 0; frame++)
            _pair.Step();
        Assert.Equal(["BattleSceneLoadComplete@Scene_Replay", "SceneLoadComplete@Scene_Replay"], _sceneMessages);
    }

    /// <summary>
    /// The case after a replay checks that the immediate appearance of a replay does not carry over
    /// to the next live battle.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_live_battle_appears_half_a_second_after_it_is_loaded(bool isAfterReplay)
    {
        if (isAfterReplay)
        {
            EnterBattle(BattleType.replay);
            _pair.WaitUntil(() => _sceneMessages.Count > 0, "the replay");
            _sceneMessages.Clear();
        }

        // WaitUntil returns in the frame of the first message. After 24 more frames there must
        // still be one message, and the 25th frame brings the second.
        const int halfSecond = 25; // In frames.
        EnterBattle(BattleType.DUEL);
        _pair.WaitUntil(() => _sceneMessages.Count > 0, "the scene").Step(halfSecond - 1);
        Assert.Equal(["BattleSceneLoadComplete@Scene_Battle"], _sceneMessages);

        _pair.Step();
        Assert.Equal(["BattleSceneLoadComplete@Scene_Battle", "SceneLoadComplete@Scene_Battle"], _sceneMessages);
    }
}
