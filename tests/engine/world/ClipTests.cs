namespace Korvo.Tests.Engine.World;

using System.Numerics;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class ClipTests : IDisposable
{
    const string Clips = """
        pose up
          Arm at 0 1 0
        pose down
          Arm at 0 -1 0
        clip up 1 loop
          0 up
        clip down 1 loop
          0 down
        clip rank 2
          badge.scale 0 0, 1 2 linear
          badge.color 0 #000000, 1 #FF0000 linear
          badge.anchoredPosition 1 0 0, 2 10 20 in-quad
          this.alpha 0.5 0, 1.5 1
          sparks.active 0 no, 1 yes
          1.5 ! Count 0.75
        clip strike 1
          this.Progress 0 100*old, 1 100*new linear
          bar.flat 0 0, 1 100 linear
          bar._HotValue 0 1
          bar.alpha 0 1, 1 0 linear
        clip lost 1
          nobody.scale 0 1
          badge.nothing 0 1
          badge.scale 0 3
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
        public readonly List<float> Calls = [];
        public float Progress;

        void Count(float seconds) => Calls.Add(seconds);
    }

    readonly GameFixture _fixture = new();
    readonly AnimationFile _file = AnimationFile.Read(Clips, "test.anim");
    readonly SceneObject _window;
    readonly SceneObject _badge;
    readonly SceneObject _sparks;
    readonly ClipPlayer _player;

    public ClipTests()
    {
        _window = _fixture.CreateUiObject("window", _fixture.Canvas);
        _badge = _fixture.CreateUiObject("badge", _window);
        _sparks = _fixture.CreateUiObject("sparks", _window);
        _badge.AddComponent<Image>();
        _window.AddComponent<Listener>();
        _player = _window.AddComponent<ClipPlayer>();
        foreach (var (name, clip) in _file.Clips)
            _player.AddClip(clip, name);
    }

    public void Dispose() => _fixture.Dispose();

    /// <summary>
    /// In the first second of the clip "rank", the badge grows from nothing to twice its size, and turns from black to
    /// red. In the next second, it rises by 20 units, ever faster, and the sparks are shown. The window fades in from
    /// 0.5 to 1.5 seconds, along half a sine wave. The event of the clip is not raised.
    /// </summary>
    /// <param name="growth">How much of the first second has passed, from 0 to 1.</param>
    [Theory]
    [InlineData(0f, 0f, 0f, 0f, false)]
    [InlineData(0.75f, 0.75f, 0.146f, 0f, false)] // (1 - cos 45°) / 2
    [InlineData(1.5f, 1f, 1f, 20 / 4f, true)] // after half of the time, the badge has risen by a quarter
    [InlineData(9f, 1f, 1f, 20f, true)] // after its end
    public void Sample_shows_a_clip_at_the_given_time(float time, float growth, float alpha, float height, bool sparks)
    {
        _player.Sample("rank", time);

        Assert.Equal(new Vector3(2 * growth), _badge.Transform.LocalScale);
        Assert.Equal(new Color(growth, 0, 0), _badge.GetComponent<Image>().Color);
        Assert.Equal(alpha, _window.GetComponent<CanvasGroup>().Alpha, 0.001f);
        Assert.Equal(height, _badge.Rect.AnchoredPosition.Y);
        Assert.Equal(sparks, _sparks.ActiveSelf);
        Assert.Empty(_window.GetComponent<Listener>().Calls);
    }

    [Fact]
    public void Window_clips_play_while_paused_and_skipping_loses_no_events()
    {
        Clock.TimeScale = 0;
        _player.Play("rank");
        _fixture.Step(2, 0.25);
        Assert.Equal(1, _badge.Transform.LocalScale.X, 0.001f); // It grows from 0 to 2 in the first second.

        // Skips the clip's event "Count 0.75".
        _player.NormalizedTime = 1;
        _fixture.Step(3);
        Assert.Equal([0.75f], _window.GetComponent<Listener>().Calls);
        Assert.Null(_player.Playing);
        Assert.Equal(20, _badge.Rect.AnchoredPosition.Y); // where the clip ends
    }

    [Fact]
    public void An_animator_animates_fields_morphs_and_materials()
    {
        var smith = new SceneObject("smith");
        var bar = new SceneObject("bar", smith.Transform).AddComponent<MeshRenderer>();
        bar.Mesh = Mesh.Quad.WithMorph("flat", v => v.Position with { Y = 0 });
        var listener = smith.AddComponent<Listener>();
        var animator = smith.AddComponent<Animator>();
        animator.Controller = _file.Animators["man"];

        // The clip moves the progress from 20 to 60, and flattens the bar and fades it out. The bar is hot all the time.
        animator.Play("Strike", normalizedTime: 0.5f);
        animator.Advance(0);

        Assert.Equal((20 + 60) / 2, listener.Progress, 0.001f);
        Assert.Equal(Mesh.Quad.Max.Y / 2, bar.Bounds.Max.Y);
        Assert.Equal(0.5f, bar.Surface.Color.W);
        Assert.Equal(1f, bar.Material.GetFloat("_HotValue"));
    }

    [Theory]
    [InlineData("man", 1)] // the clip "up"
    [InlineData("woman", -1)] // the clip "down"
    public void An_override_has_the_same_states_with_other_clips(string name, float height)
    {
        var figure = new SceneObject("figure");
        var arm = new SceneObject("Arm", figure.Transform).Transform;
        var animator = figure.AddComponent<Animator>();
        animator.Controller = _file.Animators[name];
        animator.Advance(0);

        Assert.Equal(height, arm.LocalPosition.Y);
        Assert.Equal("Rest", animator.State.Name);
    }

    [Fact]
    public void Each_missing_clip_or_target_is_logged_once_and_the_rest_plays()
    {
        var renderer = new SceneObject("bar").AddComponent<MeshRenderer>();
        renderer.Mesh = Mesh.Quad;
        var animator = renderer.Object.AddComponent<Animator>();
        animator.Controller = _file.Animators["man"];

        for (int i = 0; i < 2; i++)
        {
            _player.Play("rank"); // Nothing is missing in it.
            _player.Play("lost"); // "nobody" and "badge.nothing" do not exist. The badge is scaled to 3.
            _player.Play("unknown");
            renderer.SetMorphWeight(0, 50);
            animator.Play("Dance");
            _fixture.Step(2);
        }

        Assert.Collection(
            _fixture.Faults,
            fault => Assert.Contains("nobody", fault),
            fault => Assert.Contains("badge.nothing", fault),
            fault => Assert.Contains("no clip \"unknown\"", fault),
            fault => Assert.Contains("no morph", fault),
            fault => Assert.Contains("no state \"Dance\"", fault)
        );
        Assert.Equal(3, _badge.Transform.LocalScale.X);
        Assert.Equal("Rest", animator.State.Name);
    }
}
