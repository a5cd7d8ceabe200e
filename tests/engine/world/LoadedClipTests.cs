/*
 * Checks players and animators whose clips come from ContentSystem and may arrive after they are
 * asked for. The constructor builds the packs, adds the loader and then starts the client, which
 * needs both. The tests of ClipPlayer set it up in an inactive window and then run steps of zero
 * seconds, so that loading goes on while the clips stand still.
 */
namespace Korvo.Tests.Engine.World;

using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;

/// <summary>Loads clips and animators from a source file through a pack into the game.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class LoadedClipTests : IDisposable
{
    /// <summary>
    /// The clips have four different scales at their ends, so the size alone tells which clip is
    /// shown and at which end.
    /// </summary>
    const string Clips = "clip grow 1\n  this.scale 0 2, 1 3\nclip shrink 1\n  this.scale 0 0.5, 1 0\n";
    const string Animators =
        "animator man\n  state Go grow\nanimator woman : man\n  use grow shrink\nanimator queen : woman\n";

    readonly ContentFixture _content = new(
        "* Program",
        ("ui/clips/window.anim", Clips),
        ("models/clips/people.anim", Clips + Animators)
    );

    public LoadedClipTests()
    {
        new ContentPipeline(_content.Sources, _content.OutputFolder, [new AnimationsStep()]).Build();
        ContentSystem.AddLoader(new WorldLoader());
        _content.StartClient();
    }

    public void Dispose() => _content.Dispose();

    [Theory]
    [InlineData(false, 0.5f)] // the start of the clip "shrink"
    [InlineData(true, 0)] // its end
    public void Play_and_skip_take_effect_once_the_clips_are_loaded(bool skips, float size)
    {
        var window = _content.Fixture.CreateUiObject("window", _content.Fixture.Canvas);
        // The window stays inactive until the player has all its settings, so it cannot start
        // halfway through them.
        window.SetActive(false);
        var player = window.AddComponent<ClipPlayer>();
        player.ClipAddresses = ["grow", "shrink"]; // The first one is the default.
        player.PlaysAtStart = true; // Without the next line, this would play the default.
        player.Play("shrink");
        if (skips)
            player.NormalizedTime = 1;
        window.SetActive(true);
        _content.Step(5, seconds: 0); // The clips are loaded, but do not move on.

        Assert.Equal(size, window.Transform.LocalScale.X);
        Assert.Equal("grow", player.Default.Name);
        Assert.Empty(_content.Fixture.Faults);
    }

    [Fact]
    public void The_last_call_decides_which_clip_plays_even_if_an_earlier_one_is_still_loading()
    {
        var window = _content.Fixture.CreateUiObject("window", _content.Fixture.Canvas);
        window.SetActive(false);
        var player = window.AddComponent<ClipPlayer>();
        // This clip is ready at once, while "grow" has only an address. When "grow" arrives later,
        // it must not replace the clip from the last call.
        player.AddClip(_content.WaitFor(ContentSystem.Load<AnimationClip>("shrink")).Result, "shrink");
        player.ClipAddresses = ["grow"];
        player.Play("grow");
        player.Play("shrink");
        window.SetActive(true);
        _content.Step(5, seconds: 0);
        Assert.Equal("shrink", player.Playing.Name);
    }

    /// <summary>
    /// The queen has no states or clips of her own. Her first state comes from "man", and its clip
    /// "grow" was exchanged for "shrink" by "woman", so both must be loaded with her.
    /// </summary>
    [Fact]
    public void Loading_an_override_also_loads_the_animator_it_is_based_on() =>
        Assert.Equal(
            "shrink",
            _content.WaitFor(ContentSystem.Load<AnimatorController>("queen")).Result.States[0].Clip.Name
        );
}
