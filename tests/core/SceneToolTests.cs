/*
 * Checks the helpers and components that work on scene objects: subscriptions bound to an object,
 * materials, cameras, layout, buttons and the logging of the parse queue. Each test builds its
 * objects by hand and lets frames pass with _fixture.Step, because much of the tested work happens
 * only in a frame. Components that need a service get it from Game.GlobalContainer, which a test
 * must fill before it adds them. Dispose ends the fixture after each test.
 */
namespace Korvo.Tests.Core;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Tests.Engine;
using Korvo.Tools;

public class SceneToolTests : IDisposable
{
    /// <summary>
    /// Passes itself as the type argument, so that the base class publishes it in a property of
    /// type Curtain.
    /// </summary>
    sealed class Curtain : InstantiationNotifier<Curtain>;

    readonly GameFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Subscriptions_end_with_their_object_even_if_it_was_never_active(bool isActive)
    {
        var value = new SpecialReactiveProperty<int>();
        var owner = new SceneObject("owner");
        owner.SetActive(isActive);
        var received = new List<string>();
        value.Subscribe(v => received.Add("first " + v)).AddTo(owner);
        // OnlySubscribe does not pass the current value, so there is no "second 0" in the list.
        value.OnlySubscribe(v => received.Add("second " + v)).AddTo(owner);

        owner.Destroy();
        _fixture.Step();
        // If the subscriptions were still alive, this would add "first 5" and "second 5".
        value.Value = 5;
        Assert.Equal(["first 0"], received); // Subscribe itself passes the current value.
    }

    [Fact]
    public void ClearChilds_destroys_all_children_but_not_their_parent()
    {
        var parent = new SceneObject("parent");
        var active = new SceneObject("active", parent.Transform);
        var inactive = new SceneObject("inactive", parent.Transform);
        // Children that are inactive must be found and destroyed too.
        inactive.SetActive(false);

        parent.Transform.ClearChilds();
        _fixture.Step();
        Assert.False(active.IsAlive);
        Assert.False(inactive.IsAlive);
        Assert.Equal(0, parent.Transform.ChildCount);
        Assert.True(parent.IsAlive);
    }

    [Fact]
    public void A_component_publishes_itself_through_its_reactive_property()
    {
        var holder = new SpecialReactiveProperty<Curtain>();
        Game.GlobalContainer = new Container();
        // The property must be bound before the component is added, because the component
        // publishes itself at once, without a frame in between.
        Game.GlobalContainer.BindInstance(holder);
        Assert.Same(new SceneObject("fader").AddComponent<Curtain>(), holder.Value);
    }

    [Fact]
    public void Only_a_real_change_gives_a_renderer_its_own_material()
    {
        var shared = new Material("skin");
        shared.SetColor("_Color", new Color(1, 0, 0));
        shared.SetFloat("_Gloss", 0.5f);
        var renderer = new SceneObject("knight").AddComponent<MeshRenderer>();
        renderer.SharedMaterials = [shared];

        // None of these four calls may replace the material: the green differs by only 0.000001,
        // the gloss is equal, the material has no "_Missing", and index 1 is past its only
        // material.
        renderer.SetColorIfNeed(0, "_Color", new Color(1, 0.000001f, 0));
        renderer.SetFloatIfNeed(0, "_Gloss", 0.5f);
        renderer.SetFloatIfNeed(0, "_Missing", 1);
        renderer.SetFloatIfNeed(1, "_Gloss", 1);
        Assert.Same(shared, renderer.SharedMaterials[0]);

        // 0.6 is a real change, so the renderer gets a copy. The shared material keeps 0.5, and
        // other renderers that use it would not change.
        renderer.SetFloatIfNeed(0, "_Gloss", 0.6f);
        Assert.NotSame(shared, renderer.SharedMaterials[0]);
        Assert.Equal(0.5f, shared.GetFloat("_Gloss"));
        Assert.Equal(0.6f, renderer.SharedMaterials[0].GetFloat("_Gloss"));
    }

    [Fact]
    public void An_overlay_camera_draws_after_the_main_cameras()
    {
        var main = new SceneObject("main") { Tag = "MainCamera" }.AddComponent<Camera>();
        main.Depth = 7;
        main.Object.SetActive(false); // It counts all the same.

        var overlay = new SceneObject("overlay").AddComponent<Camera>();
        overlay.Object.AddComponent<SetCameraAsOverlay>();
        _fixture.Step();
        // The depth is derived from the main camera: 7 gives 8.
        Assert.Equal(main.Depth + 1, overlay.Depth);
        Assert.Equal(ClearMode.Depth, overlay.Clear);
    }

    [Fact]
    public void DOSpacing_animates_the_spacing_of_a_layout()
    {
        var row = _fixture.CreateUiObject("row", _fixture.Canvas).AddComponent<Row>();
        row.DOSpacing(10, 1, snapping: true);
        // Stops midway, where the exact value depends on the easing, so the test only checks a
        // range and, because of the snapping, a whole number.
        _fixture.Step(30);
        Assert.InRange(row.Spacing.X, 1, 9);
        Assert.Equal(MathF.Round(row.Spacing.X), row.Spacing.X);
        // Completing the tween jumps to its end, where both axes have a spacing of 10.
        Tween.KillAll(row, complete: true);
        Assert.Equal(new Vector2(10), row.Spacing);
    }

    [Fact]
    public void A_simulated_double_click_takes_two_frames()
    {
        int clicks = 0;
        var button = _fixture.CreateUiObject("button", _fixture.Canvas).AddComponent<Button>();
        button.Clicked += () => clicks++;
        var doubleClick = button.Object.AddComponent<DoubleClickComponent>();
        _fixture.Step();
        doubleClick.SimulateDoubleButton();
        // The first click comes at once, the second only with the next frame.
        Assert.Equal(1, clicks);
        _fixture.Step();
        Assert.Equal(2, clicks);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void The_length_of_the_parse_queue_is_logged_every_ten_seconds(int length)
    {
        var workerBefore = AsyncServices.Worker;
        // The worker never finishes a text, so the queue keeps its length during the whole test.
        AsyncServices.Worker = new StuckWorkQueue();
        try
        {
            var log = LogRecorder.StartRecording();
            var parser = new AsyncDeserialize();
            for (int i = 0; i < length; i++)
                parser.Convert<string>("a text that is never parsed", _ => { });
            var analytics = CreateParseAnalytics(parser);

            Clock.TimeScale = 3; // as in the fastest battle
            // 21 seconds pass in steps of one second, so records are due after 10 and 20. If the
            // interval followed the time scale, 63 seconds would count and give six.
            _fixture.Step(21, seconds: 1);
            string record = $"REMOTE GENERAL DeserializeQueue|{length};";
            Assert.Equal([record, record], log.Records);

            analytics.Destroy();
            // Another 21 seconds add no record, so the logging ends with its object.
            _fixture.Step(21, seconds: 1);
            Assert.Equal(2, log.Records.Count);
        }
        finally
        {
            // The worker is global, so it is restored even if an assertion fails.
            AsyncServices.Worker = workerBefore;
        }
    }

    [Fact]
    public void The_analytics_of_the_parse_queue_move_to_the_persistent_scene()
    {
        var analytics = CreateParseAnalytics(new AsyncDeserialize());
        Assert.Same(Scenes.Active, analytics.Scene);

        // The move happens in the first frame, not when the component is added.
        _fixture.Step();
        Assert.Same(Scenes.Persistent, analytics.Scene);
    }

    [Fact]
    public void All_objects_of_the_persistent_scene_can_be_listed()
    {
        var first = new SceneObject("first");
        var second = new SceneObject("second");
        Scenes.MoveObject(first, Scenes.Persistent);
        Scenes.MoveObject(second, Scenes.Persistent);

        // The manager sits on one of the listed objects, and its own object is part of the result.
        var manager = first.AddComponent<DontDestroyObjectsManager>();
        Assert.Equal([first, second], manager.GetAllDDObjects());
    }

    static SceneObject CreateParseAnalytics(AsyncDeserialize parser)
    {
        // The component finds its parser only through this container, so the binding has to come
        // before AddComponent.
        Game.GlobalContainer = new Container();
        Game.GlobalContainer.BindInstance(parser);
        return new SceneObject("analytics").AddComponent<AsyncDeserializeAnalytics>().Object;
    }

    /// <summary>A worker that never starts its jobs.</summary>
    sealed class StuckWorkQueue : IWorkQueue
    {
        /// <summary>
        /// Since onCompleted is never called, the parser goes on counting the text as waiting.
        /// </summary>
        public void Enqueue<T>(Func<T> work, Action<T, Exception> onCompleted) { }

        public void RunCallbacks() { }

        public void Dispose() { }
    }
}
