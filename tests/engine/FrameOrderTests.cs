/*
 * Checks the order of the phases within one game frame. A renderer, two services and a component
 * each write to one static list when the engine calls them. The test gives every phase something
 * to do, runs a single step and compares the list with the full sequence from input to drawing.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class FrameOrderTests
{
    static readonly List<string> Log = [];

    sealed class Screen : IRenderer
    {
        public void Draw() => Log.Add("draw");
    }

    sealed class Service(string name) : ITickable, ILateTickable
    {
        public void Tick() => Log.Add(name + " tick");

        public void LateTick() => Log.Add(name + " late tick");
    }

    sealed class Probe : Component, IPointerDown
    {
        protected override void Started() => Log.Add("start");

        protected override void FixedFrame() => Log.Add("fixed");

        protected override void Frame() => Log.Add("frame");

        protected override void LateFrame()
        {
            Log.Add("late frame");
            // A size changed this late still has to reach RectChanged in the same frame, before
            // drawing.
            Object.Rect.SizeDelta += System.Numerics.Vector2.One;
        }

        protected override void RectChanged() => Log.Add("layout");

        public void OnPointerDown(PointerEvent e) => Log.Add("input");
    }

    [Fact]
    public void A_frame_runs_its_phases_in_a_fixed_order()
    {
        Log.Clear();
        using var game = new Game(new Screen());
        Game.GlobalContainer = new Container();
        Game.GlobalContainer.Bind(_ => new Service("project")).WithInterfaces();
        Game.GlobalContainer.Start();
        // This container has the global one as its parent, whose service is expected to run first
        // in both tick phases.
        var place = new Container(Game.GlobalContainer);
        place.Bind(_ => new Service("place")).WithInterfaces();
        place.Start();

        var canvas = new SceneObject("canvas", null, isUi: true);
        canvas.AddComponent<Canvas>();
        var o = new SceneObject("probe", canvas.Transform, isUi: true);
        o.AddComponent<Surface>();
        o.AddComponent<Probe>();
        // The step of 0.02 seconds is longer than this interval of 0.01, so the timer is due
        // within the only frame.
        Clock.Every(0.01, () => Log.Add("timer"));
        PlayerInput.MovePointer(GameFixture.GetCenter(o));
        PlayerInput.PressPointer();
        game.Step(TimeSpan.FromSeconds(0.02));

        Assert.Equal(
            [
                "input",
                "start",
                "fixed",
                "project tick",
                "place tick",
                "frame",
                "timer",
                "project late tick",
                "place late tick",
                "late frame",
                "layout",
                "draw",
            ],
            Log
        );
    }
}
