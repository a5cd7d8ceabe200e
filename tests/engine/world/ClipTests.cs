/*
 * Checks what clips do to the objects they name, with the two components that play them:
 * ClipPlayer on a window, and Animator with its states. The constructor builds the window with its
 * children "badge" and "sparks", and AddClip gives its player a clip written as text. Sample then
 * shows one moment of it, while Play needs steps of the fixture to move on. The tests of animators
 * build their own objects and take a controller from the text in Clips. Problems such as missing
 * names end up in _fixture.Faults, where the tests count them.
 */
namespace Korvo.Tests.Engine.World;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// xUnit runs the classes of one collection one after another. These tests change static state such
/// as Clock.TimeScale, which parallel tests would notice.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ClipTests : IDisposable
{
    /// <summary>
    /// A key can be a number times a float of the animator: with old = 0.2 and new = 0.6, the
    /// progress runs from 100 * 0.2 = 20 to 100 * 0.6 = 60. The names "Arm", "bar" and "Progress"
    /// must match the objects and the field in the tests.
    /// </summary>
    const string Clips = """
        pose up
          Arm at 0 1 0
        pose down
          Arm at 0 -1 0
        clip up 1 loop
          0 up
        clip down 1 loop
          0 down
        clip strike 1
          this.Progress 0 100*old, 1 100*new linear
          bar.flat 0 0, 1 100 linear
          bar._HotValue 0 1
          bar.alpha 0 1, 1 0 linear
        animator man
          float old 0.2
          float new 0.6
          state Rest up on Rest
          state Strike strike on Strike
        animator woman : man
          use up down
        """;

    sealed class Listener : Component
    {
        public readonly List<float> Payments = [];
        public float Progress;

        /// <summary>
        /// No code here calls this method. Clips find it by the name after the "!", although it is
        /// private, and pass the number that follows.
        /// </summary>
        void Pay(float coins) => Payments.Add(coins);
    }

    readonly GameFixture _fixture = new();
    readonly AnimationFile _file = AnimationFile.Read(Clips, "test.anim");
    readonly SceneObject _window;
    readonly SceneObject _badge;
    readonly SceneObject _sparks;
    readonly Listener _listener;
    readonly ClipPlayer _player;

    public ClipTests()
    {
        _window = _fixture.CreateUiObject("window", _fixture.Canvas);
        _badge = _fixture.CreateUiObject("badge", _window);
        _sparks = _fixture.CreateUiObject("sparks", _window);
        // The tracks for "badge.color" change this component.
        _badge.AddComponent<Image>();
        _listener = _window.AddComponent<Listener>();
        _player = _window.AddComponent<ClipPlayer>();
    }

    public void Dispose() => _fixture.Dispose();

    /// <summary>Gives the window a clip with the name "test", which lasts two seconds.</summary>
    /// <param name="lines">A value with its keys, each of which has a time, or an event ("!") with its time.</param>
    void AddClip(params string[] lines)
    {
        // The two spaces before each line make it part of the clip. The clip is not marked as a
        // loop, so it stops at its end.
        string text = "clip test 2\n  " + string.Join("\n  ", lines);
        _player.AddClip(AnimationFile.Read(text, "test.anim").Clips["test"], "test");
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0.5f)]
    [InlineData(9, 1)] // after its end
    public void Sample_shows_all_values_of_a_clip_at_the_given_time(float time, float progress)
    {
        AddClip(
            "badge.scale 0 0, 2 3 linear",
            "badge.color 0 #000000, 2 #FF0000 linear",
            "badge.anchoredPosition 0 0 0, 2 10 20 linear",
            "this.alpha 0 0, 2 1 linear"
        );

        _player.Sample("test", time);

        // Each track runs over the whole two seconds, so a time of 1 gives half of each value: a
        // scale of 1.5 and a position of (5, 10).
        Assert.Equal(new Vector3(progress * 3), _badge.Transform.LocalScale);
        Assert.Equal(new Color(progress, 0, 0), _badge.GetComponent<Image>().Color);
        Assert.Equal(progress * new Vector2(10, 20), _badge.Rect.AnchoredPosition);
        Assert.Equal(progress, _window.GetComponent<CanvasGroup>().Alpha);
    }

    [Fact]
    public void A_clip_that_plays_at_the_start_does_not_replace_a_pose_that_is_already_shown()
    {
        AddClip("badge.scale 0 1, 2 3 linear");
        _player.Default = _player.FindClip("test");
        _player.PlaysAtStart = true;

        // The pose at the end has a scale of 3. If the default clip started in the step below, the
        // scale would fall back to about 1.
        _player.Sample("test", time: 2);
        _fixture.Step();

        Assert.Equal(new Vector3(3), _badge.Transform.LocalScale);
    }

    /// <param name="expected">The progress of the value after a quarter of its time.</param>
    [Theory]
    [InlineData("linear", 1 / 4f)]
    [InlineData("in-quad", 1 / 16f)]
    [InlineData("", 0.146f)] // Without a curve, it follows half a cosine wave: (1 - cos 45°) / 2.
    public void A_value_follows_the_curve_of_its_track(string curve, float expected)
    {
        AddClip("badge.scale 0.5 0, 1.5 1 " + curve);
        // The keys are at 0.5 and 1.5, so 0.75 is a quarter of the way between them. For
        // "in-quad", that gives 0.25 * 0.25 = 1/16.
        _player.Sample("test", time: 0.5f + 1 / 4f);
        Assert.Equal(expected, _badge.Transform.LocalScale.X, 0.001f);
    }

    [Theory]
    [InlineData(0, 3)]
    [InlineData(9, 4)]
    public void A_value_is_constant_before_its_first_and_after_its_last_key(float time, float expected)
    {
        AddClip("badge.scale 0.5 3, 1.5 4");
        // The clip lasts two seconds, so 0 is before the first key, and 9 is past both the last
        // key and the end.
        _player.Sample("test", time);
        Assert.Equal(new Vector3(expected), _badge.Transform.LocalScale);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0.9f, false)]
    [InlineData(1.1f, true)]
    [InlineData(9, true)] // after the end of the clip
    public void A_clip_can_show_an_object_from_a_certain_time_on(float time, bool isShown)
    {
        AddClip("sparks.active 0 no, 1 yes");
        _player.Sample("test", time);
        // A value of yes or no is not blended: at 0.9 the object is still hidden, and it changes
        // at the key.
        Assert.Equal(isShown, _sparks.ActiveSelf);
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(1)]
    [InlineData(9)] // after the end of the clip
    public void Sample_does_not_call_the_events_of_a_clip(float time)
    {
        AddClip("badge.scale 0 1", "0.5 ! Pay 50");
        _player.Sample("test", time);
        // The step also rules out that Sample only stores the event for the next frame.
        _fixture.Step();
        Assert.Empty(_listener.Payments);
    }

    [Fact]
    public void A_clip_in_a_window_also_plays_while_the_game_is_paused()
    {
        AddClip("badge.scale 0 0, 2 3 linear");
        Clock.TimeScale = 0;

        _player.Play("test");
        // Two frames of half a second make one second of the two. A player that followed
        // Clock.TimeScale would still show a scale of 0.
        _fixture.Step(frames: 2, seconds: 0.5);

        Assert.Equal(3 / 2f, _badge.Transform.LocalScale.X, 0.001f); // after half of the clip
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void Skipping_to_the_end_of_a_clip_still_calls_its_events_once(int framesBeforeSkip)
    {
        AddClip("badge.scale 0 1, 2 3", "1 ! Pay 0.75");
        Clock.TimeScale = 0; // Clips in a window also play while the game is paused.
        _player.Play("test");
        _fixture.Step(framesBeforeSkip);

        // This jumps over the event at one second, which therefore is still due. With 0 frames
        // before, the clip has not even been shown yet.
        _player.NormalizedTime = 1;
        // More than one frame is needed to notice an event that is called again.
        _fixture.Step(3);

        Assert.Equal([0.75f], _listener.Payments);
        Assert.Equal(new Vector3(3), _badge.Transform.LocalScale);
        Assert.Null(_player.Playing);
    }

    [Fact]
    public void An_animator_animates_fields_morphs_and_materials()
    {
        var smith = new SceneObject("smith");
        var bar = new SceneObject("bar", smith.Transform).AddComponent<MeshRenderer>();
        // The morph moves all vertices to a height of 0, so a weight of one half leaves half of
        // the height.
        bar.Mesh = Mesh.Quad.WithMorph("flat", v => v.Position with { Y = 0 });
        var listener = smith.AddComponent<Listener>();
        var animator = smith.AddComponent<Animator>();
        animator.Controller = _file.Animators["man"];

        // The clip moves the progress from 20 to 60, and flattens the bar and fades it out. The bar is hot all the time.
        animator.Play("Strike", normalizedTime: 0.5f);
        // Advancing by zero shows the pose without moving past the middle of the clip.
        animator.Advance(0);

        Assert.Equal((20 + 60) / 2, listener.Progress, 0.001f);
        Assert.Equal(Mesh.Quad.Max.Y / 2, bar.Bounds.Max.Y);
        Assert.Equal(0.5f, bar.Surface.Color.W);
        Assert.Equal(1f, bar.Material.GetFloat("_HotValue"));
    }

    [Theory]
    [InlineData("man", 1)] // the original, which raises the arm
    [InlineData("woman", -1)] // its override, with a clip that lowers the arm instead
    public void An_override_has_the_same_states_with_other_clips(string name, float height)
    {
        var figure = new SceneObject("figure");
        var arm = new SceneObject("Arm", figure.Transform).Transform;
        var animator = figure.AddComponent<Animator>();
        animator.Controller = _file.Animators[name];
        // This first call enters the state Rest and shows the start of its clip, so no step of the
        // game is needed.
        animator.Advance(0);

        Assert.Equal(height, arm.LocalPosition.Y);
        // The override only exchanges the clip "up" for "down". The states and their names come
        // from "man".
        Assert.Equal("Rest", animator.State.Name);
    }

    [Fact]
    public void Missing_targets_of_a_clip_are_logged_once_and_the_rest_plays()
    {
        for (int i = 0; i < 2; i++)
        {
            AddClip("nobody.scale 0 1", "badge.nothing 0 1", "badge.scale 0 3"); // A new clip looks for its targets.
            _player.Play("test");
            _fixture.Step();
        }
        _player.Play("test");

        // The clip is played three times and added twice, but each missing target may appear only
        // once. Assert.Collection requires exactly these two messages in this order.
        Assert.Collection(
            _fixture.Faults,
            fault => Assert.Contains("nobody", fault),
            fault => Assert.Contains("badge.nothing", fault)
        );
        Assert.Equal(new Vector3(3), _badge.Transform.LocalScale);
    }

    [Fact]
    public void A_missing_clip_is_logged_once_and_changes_nothing()
    {
        AddClip("badge.scale 0 3");
        _player.Play("test");

        _player.Play("unknown");
        _player.Play("unknown");
        // The clip "test" was started before the failed calls and has not been shown yet. That it
        // appears now proves that they did not stop it.
        _fixture.Step();

        Assert.Equal(new Vector3(3), _badge.Transform.LocalScale);
        Assert.Contains("no clip \"unknown\"", Assert.Single(_fixture.Faults));
    }

    [Fact]
    public void A_missing_morph_is_logged_once()
    {
        var renderer = new SceneObject("bar").AddComponent<MeshRenderer>();
        renderer.Mesh = Mesh.Quad; // It has no morphs.

        // The message appears during the call itself, as no step follows.
        renderer.SetMorphWeight(0, 50);
        renderer.SetMorphWeight(0, 50);

        Assert.Contains("no morph", Assert.Single(_fixture.Faults));
    }

    [Fact]
    public void A_missing_state_is_logged_once_and_changes_nothing()
    {
        var animator = new SceneObject("smith").AddComponent<Animator>();
        animator.Controller = _file.Animators["man"];
        // The animator enters its first state in this step, so that there is a state which the
        // failed calls could change.
        _fixture.Step();
        Assert.Equal("Rest", animator.State.Name);

        animator.Play("Dance");
        animator.Play("Dance");
        _fixture.Step();

        Assert.Equal("Rest", animator.State.Name);
        Assert.Contains("no state \"Dance\"", Assert.Single(_fixture.Faults));
    }
}
