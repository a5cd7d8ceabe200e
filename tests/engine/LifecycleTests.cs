/*
 * Checks when the engine calls the hooks of components, from creation to destruction, and how
 * injection and scene loading fit in. Small components write their calls to a static list, which
 * the constructor clears; tests clear it again to leave out the calls of their preparation.
 * Outside a batch, activation runs its hooks at once within the call, while starting and frames
 * need a step of the fixture. A batch holds back creation and injection until it ends.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class LifecycleTests : IDisposable
{
    readonly GameFixture _fixture = new();
    static readonly List<string> Log = [];

    public LifecycleTests() => Log.Clear();

    public void Dispose() => _fixture.Dispose();

    class Probe : Component
    {
        protected override void Created() => Log.Add($"{Name} created");

        protected override void OnEnabled() => Log.Add($"{Name} on");

        protected override void Started() => Log.Add($"{Name} started");

        protected override void Frame() => Log.Add($"{Name} frame");

        protected override void OnDisabled() => Log.Add($"{Name} off");

        protected override void Destroyed() => Log.Add($"{Name} destroyed");
    }

    sealed class Maker : Component
    {
        protected override void Frame()
        {
            // Without this, the maker would add another child in each frame.
            Enabled = false;
            Log.Add("make");
            new SceneObject("child").AddComponent<Probe>();
        }
    }

    SceneObject CreateProbe(string name, SceneObject parent = null)
    {
        var o = new SceneObject(name, parent?.Transform);
        o.AddComponent<Probe>();
        return o;
    }

    [Fact]
    public void An_object_added_during_a_frame_starts_in_the_next_frame()
    {
        new SceneObject("maker").AddComponent<Maker>();
        _fixture.Step();
        // The child is created and enabled within AddComponent, but its start waits for the next
        // step, even though it was added in the middle of this one.
        Assert.Equal(["make", "child created", "child on"], Log);
        Log.Clear();
        _fixture.Step();
        Assert.Equal(["child started", "child frame"], Log);
    }

    [Fact]
    public void Activating_a_parent_affects_only_children_that_are_active_themselves()
    {
        var parent = CreateProbe("parent");
        CreateProbe("a", parent);
        // Inactive by itself, so neither call on the parent below may reach it.
        CreateProbe("b", parent).SetActive(false);
        _fixture.Step();
        Log.Clear();

        parent.SetActive(false);
        parent.SetActive(true);
        Assert.Equal(["parent off", "a off", "parent on", "a on"], Log);
        Log.Clear();
        _fixture.Step();
        // No "started" appears: the probes started in the first step, and enabling them again does
        // not repeat it.
        Assert.Equal(["parent frame", "a frame"], Log);
    }

    [Fact]
    public void The_Created_hook_runs_when_an_object_is_first_activated()
    {
        var parent = new SceneObject("parent");
        parent.SetActive(false);
        CreateProbe("child", parent);
        // Adding a component under an inactive parent runs no hook, not even Created.
        Assert.Empty(Log);

        parent.SetActive(true);
        Assert.Equal(["child created", "child on"], Log);
        Log.Clear();

        parent.SetActive(false);
        parent.SetActive(true);
        Assert.Equal(["child off", "child on"], Log); // It is not created again.
    }

    [Fact]
    public void An_active_object_is_disabled_before_it_is_destroyed()
    {
        var o = CreateProbe("o");
        Log.Clear();

        // No step has run, so the object is destroyed without having been started.
        o.Destroy();

        Assert.Equal(["o off", "o destroyed"], Log);
    }

    sealed class SelfDestroyer : Probe
    {
        /// <summary>
        /// Replaces the log entry of Probe, so "off" is missing from the expected list. Destroying
        /// the object here begins a second destruction while that of the component is still under
        /// way.
        /// </summary>
        protected override void OnDisabled() => Object.Destroy();
    }

    [Fact]
    public void A_component_that_destroys_its_object_when_it_is_disabled_is_destroyed_once()
    {
        var component = new SceneObject("o").AddComponent<SelfDestroyer>();
        Log.Clear();
        component.Destroy();
        Assert.Equal(["o destroyed"], Log);
    }

    [Fact]
    public void A_destroyed_object_and_its_children_count_as_null_and_stop_running()
    {
        var parent = CreateProbe("parent");
        var child = CreateProbe("child", parent);
        var probe = child.GetComponent<Probe>();
        _fixture.Step();
        Log.Clear();
        parent.Destroy();
        Assert.False(parent);
        Assert.False(child);
        Assert.False(probe);
        // The reference itself is not null; OrNull turns a destroyed object into a real null, so
        // that operators such as ?. work with it.
        Assert.Null(probe.OrNull());
        Assert.False(EngineObject.Exists(probe));
        // Disabling goes from the parent down, while destruction ends with the parent.
        Assert.Equal(["parent off", "child off", "child destroyed", "parent destroyed"], Log);
        Log.Clear();
        _fixture.Step(2);
        Assert.Empty(Log);
    }

    /// <summary>Deactivates another object as soon as it is activated itself.</summary>
    sealed class Switcher : Component
    {
        public SceneObject Other;

        /// <summary>
        /// Other is still unset when the component is added, so the first activation does nothing.
        /// </summary>
        protected override void OnEnabled() => Other.OrNull()?.SetActive(false);
    }

    [Fact]
    public void An_object_deactivated_while_its_parent_is_activated_runs_no_hooks()
    {
        var parent = new SceneObject("parent");
        var switcher = new SceneObject("switcher", parent.Transform).AddComponent<Switcher>();
        var probe = CreateProbe("probe", parent);
        parent.SetActive(false);
        Log.Clear();

        switcher.Other = probe;
        parent.SetActive(true); // The switcher comes first, and deactivates the probe.
        _fixture.Step();

        Assert.False(probe.ActiveInHierarchy);
        Assert.Empty(Log); // Each hook of the probe would write to it, such as "probe on".
    }

    /// <summary>On its creation, disables and enables another component.</summary>
    sealed class Toggler : Component
    {
        public Component Other;

        protected override void Created()
        {
            // The toggler was added first and is created first. It switches a component that has
            // not been created yet, which must not make OnEnabled run early.
            Other.Enabled = false;
            Log.Add("the toggler enables the setup");
            Other.Enabled = true;
        }
    }

    sealed class OneTimeSetup : Component
    {
        protected override void Created()
        {
            Log.Add("the setup is created and disables itself");
            // Creation comes before OnEnabled, so disabling here has to cancel the OnEnabled that
            // would follow.
            Enabled = false;
        }

        protected override void OnEnabled() => Log.Add("OnEnabled of the setup");
    }

    [Fact]
    public void A_component_that_disables_itself_on_creation_never_runs_OnEnabled()
    {
        var o = new SceneObject("o");
        // Inactive while it is put together, so that Other is set before Created needs it.
        o.SetActive(false);
        var toggler = o.AddComponent<Toggler>();
        toggler.Other = o.AddComponent<OneTimeSetup>();

        o.SetActive(true);

        Assert.Equal(["the toggler enables the setup", "the setup is created and disables itself"], Log);
    }

    sealed class Thrower : Component
    {
        protected override void Frame() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_failing_component_is_reported_and_the_others_keep_running()
    {
        new SceneObject("bad").AddComponent<Thrower>();
        CreateProbe("good");
        _fixture.Step();
        Assert.Contains("good frame", Log);
        // One step gives one fault, which names the component, its hook and its object.
        Assert.Equal("Thrower.Frame of \"bad\" failed: broken", Assert.Single(_fixture.Faults));
    }

    sealed class InjectedComponent : Component
    {
        public string Service;
        /// <summary>
        /// Keeps what Service was when Created ran. It would stay null if injection came later, so
        /// the tests can tell the order from it.
        /// </summary>
        public string ServiceAtCreation;

        [Inject]
        void Construct(string service) => Service = service;

        protected override void Created() => ServiceAtCreation = Service;
    }

    [Fact]
    public void Components_are_injected_from_the_nearest_container_before_creation()
    {
        Game.GlobalContainer = CreateContainer("project");
        Scenes.Active.Container = CreateContainer("place");
        // Three containers hold different strings. The part gets the one of its parent object; the
        // house has none above it and gets the one of the active scene; the popup, in the
        // persistent scene, gets the global one.
        var unit = new SceneObject("unit") { Container = CreateContainer("unit") };
        Assert.Equal(
            "unit",
            new SceneObject("part", unit.Transform).AddComponent<InjectedComponent>().ServiceAtCreation
        );
        Assert.Equal("place", new SceneObject("house").AddComponent<InjectedComponent>().ServiceAtCreation);
        Scenes.SetActive(Scenes.Persistent);
        Assert.Equal("project", new SceneObject("popup").AddComponent<InjectedComponent>().ServiceAtCreation);

        static Container CreateContainer(string name)
        {
            var container = new Container();
            container.BindInstance(name);
            return container;
        }
    }

    [Fact]
    public void An_object_activated_while_its_tree_is_built_is_still_injected_first()
    {
        // Within the batch no hook may run, though the object is switched off and on; EndBatch
        // then runs Created and OnEnabled once.
        Lifecycle.BeginBatch();
        var o = new SceneObject("late");
        o.SetActive(false);
        o.AddComponent<Probe>();
        o.SetActive(true);
        Assert.Empty(Log);

        Lifecycle.EndBatch();
        Assert.Equal(["late created", "late on"], Log);
    }

    sealed class InjectionActivator : Component
    {
        public SceneObject Other;

        /// <summary>
        /// Runs during injection and activates an object whose own component may not have been
        /// injected yet.
        /// </summary>
        [Inject]
        void Construct(string service) => Other.SetActive(true);
    }

    [Fact]
    public void An_object_activated_by_an_injection_is_still_injected_first()
    {
        Game.GlobalContainer = new Container();
        Game.GlobalContainer.BindInstance("service");
        Lifecycle.BeginBatch();
        var activator = new SceneObject("activator").AddComponent<InjectionActivator>();
        // Assigning this after AddComponent works only because the batch delays injection:
        // Construct would otherwise run first and find Other unset.
        activator.Other = new SceneObject("late");
        activator.Other.SetActive(false);
        var late = activator.Other.AddComponent<InjectedComponent>();
        Lifecycle.EndBatch();
        Assert.Equal("service", late.ServiceAtCreation);
    }

    sealed class CodeScenes(Action<string> build) : ISceneSource
    {
        /// <summary>
        /// Null means that the scene does not exist, which the load reports as its error. Other
        /// names give content that is complete at once and passes the name to the build delegate.
        /// </summary>
        public ISceneContent OpenScene(string name) => name == "Missing" ? null : new Content(() => build(name));

        sealed class Content(Action build) : ISceneContent
        {
            public float Progress => 1;
            public string Error => null;

            public void Build(Scene scene) => build();

            public void Dispose() { }
        }
    }

    [Fact]
    public void A_scene_loads_in_a_later_frame_and_replaces_others_unless_additive()
    {
        Scenes.Source = new CodeScenes(name => CreateProbe("in " + name));
        var changes = new List<string>();
        Scenes.ActiveChanged += (_, now) => changes.Add(now.Name);
        var kept = CreateProbe("kept");
        // In the persistent scene, it must outlive the scenes that are replaced below.
        Scenes.MoveObject(kept, Scenes.Persistent);

        var load = Scenes.Load("City");
        Assert.Null(SceneObject.Find("in City"));
        _fixture.Step();
        Assert.True(load.IsDone);
        Assert.True(SceneObject.Find("in City"));

        Scenes.Load("Profile", additive: true);
        // Held back until Show is called, so City is still active after three frames. Profile,
        // being additive, is there without becoming active.
        var waiting = Scenes.Load("Arena", showWhenLoaded: false);
        _fixture.Step(3);
        Assert.Equal("City", Scenes.Active.Name);
        Assert.True(SceneObject.Find("in Profile"));
        Assert.False(waiting.IsDone);

        waiting.Show();
        _fixture.Step();
        Assert.Null(SceneObject.Find("in City"));
        Assert.Null(SceneObject.Find("in Profile"));
        Assert.True(kept);
        Assert.Equal("Arena", Scenes.Active.Name);

        string error = null;
        Scenes.Load("Missing").Completed += l => error = l.Error;
        _fixture.Step();
        Assert.Equal("There is no scene \"Missing\".", error);
        Assert.Equal("Arena", Scenes.Active.Name);
        // A failed load must leave the active scene alone and announce no change.
        Assert.DoesNotContain("Missing", changes);
    }

    [Fact]
    public void A_failing_handler_of_ActiveChanged_does_not_affect_the_new_scene()
    {
        Scenes.Source = new CodeScenes(name => CreateProbe("in " + name));
        Scenes.ActiveChanged += (_, now) => throw new InvalidOperationException(now.Name);
        var load = Scenes.Load("City");
        _fixture.Step();
        Assert.True(load.IsDone);
        Assert.Contains("in City created", Log);
        // The exception of the handler ends up in the faults, with the scene name as its message,
        // and the load still finishes.
        Assert.Contains("A handler of ActiveChanged failed: City", _fixture.Faults);
    }
}
