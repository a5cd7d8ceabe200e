namespace Korvo.Tests.Engine.World;

using System.Numerics;
using Korvo.Engine;

public sealed class AnimatorTests : IDisposable
{
    const string Moves = """
        pose down
          Arm 0 0 0
        pose up
          Arm 0 0 90, Arm at 0 1 0
        clip rest 1 loop
          0 down
        clip lift 1
          0 down
          0.5 ! Hit 3.5
          1 up
          1 ! Done
        clip fall 1
          0 down
          0 ! Done
        clip wave 1 loop
          0 down
          0.25 ! Hit 1
          0.5 up
          1 down
        animator figure
          float Pace 1
          state Rest rest on Rest blend 0
          state Lift lift on Lift speed Pace then Rest blend 0.5
          state Wave wave on Wave from Rest blend 0
          state Fall fall
        """;

    sealed class Listener : Component
    {
        public readonly List<string> Calls = [];

        public void Hit(float strength) => Calls.Add($"Hit {strength}");

        public void Done() => Calls.Add("Done");
    }

    static readonly Vector3 RestPosition = new(5, 0, 0);

    readonly Game _game = new();
    readonly Animator _animator;
    readonly Listener _listener;
    readonly SceneObject _arm;

    public AnimatorTests()
    {
        var figure = new SceneObject("Figure");
        _arm = new SceneObject("Arm", parent: figure.Transform);
        _arm.Transform.LocalPosition = RestPosition;
        _listener = figure.AddComponent<Listener>();
        _animator = figure.AddComponent<Animator>();
        _animator.Controller = AnimationFile.Read(Moves, "test.anim").Animators["figure"];
        Step(0);
    }

    public void Dispose() => _game.Dispose();

    void Step(float seconds) => _game.Step(TimeSpan.FromSeconds(seconds));

    float ArmAngle => Angles.GetDifference(0, _arm.Transform.LocalEuler.Z);

    [Fact]
    public void A_trigger_stays_set_until_a_transition_uses_it()
    {
        _animator.SetTrigger("Lift");
        Step(0.1f);
        Assert.True(_animator.IsInState("Lift"));
        Assert.False(_animator.IsTriggerSet("Lift"));

        _animator.SetTrigger("Wave"); // only works in the state Rest
        Step(0.5f);
        Assert.True(_animator.IsTriggerSet("Wave"));

        // The clip "lift" ends after a second, and the animator returns to Rest.
        Step(0.5f);
        Step(0.1f);
        Assert.True(_animator.IsInState("Wave"));
    }

    [Fact]
    public void Animation_events_are_raised_once_with_their_argument()
    {
        _animator.SetTrigger("Lift");
        for (int i = 0; i < 15; i++)
            Step(0.1f);

        Assert.Equal(["Hit 3.5", "Done"], _listener.Calls); // as the clip "lift" defines them
    }

    [Fact]
    public void An_event_at_the_start_of_a_clip_is_not_repeated_while_time_is_paused()
    {
        _animator.Play("Fall");
        for (int i = 0; i < 3; i++)
            Step(0);
        Step(0.1f);

        Assert.Equal(["Done"], _listener.Calls); // the event at the start of the clip "fall"
    }

    /// <summary>The clip "wave" lasts a second, and has one event.</summary>
    [Theory]
    [InlineData(0.1f, 30, 3)]
    [InlineData(1f, 3, 3)]
    [InlineData(10f, 1, 1)] // in a very long frame, rounds are left out
    public void Events_of_a_looping_clip_fire_once_per_loop(float step, int steps, int times)
    {
        _animator.Play("Wave");
        for (int i = 0; i < steps; i++)
            Step(step);

        Assert.Equal(times, _listener.Calls.Count);
    }

    [Fact]
    public void A_pose_moves_a_part_relative_to_its_rest_position()
    {
        _animator.Play("Wave", normalizedTime: 0.5f); // Then the arm is in the pose "up", which contains "at 0 1 0".
        Step(0);
        Assert.Equal(RestPosition + new Vector3(0, 1, 0), _arm.Transform.LocalPosition);
    }

    [Fact]
    public void A_state_fades_in_from_the_last_pose()
    {
        _animator.Play("Wave", normalizedTime: 0.5f);
        Step(0);
        Assert.Equal(90, ArmAngle, 1f);

        // The clip "lift" raises the arm from 0 to 90 degrees in a second, slowly at first: to 14 degrees after a
        // quarter of a second, and to 45 after half a second. By then, the fade is over.
        _animator.SetTrigger("Lift");
        Step(0.25f);
        Assert.True(_animator.IsInTransition);
        Assert.Equal((90 + 14) / 2, ArmAngle, 1f); // halfway from the last pose to the clip

        Step(0.25f);
        Assert.False(_animator.IsInTransition);
        Assert.Equal(45, ArmAngle, 1f); // only the clip
    }

    [Fact]
    public void A_float_parameter_sets_the_speed_and_a_finished_clip_changes_state()
    {
        _animator.SetFloat("Pace", 2); // the speed of the state "Lift", whose clip lasts a second
        _animator.SetTrigger("Lift");
        Step(0.3f);
        Assert.Equal(2 * 0.3f, _animator.NormalizedTime, 0.001f);
        Step(0.3f);
        Assert.True(_animator.IsInState("Rest"));
        Assert.Equal(Animator.GetStateHash("Rest"), _animator.StateHash);
    }

    [Theory]
    [InlineData("clip rest 1 loop\n  0 nowhere", "test.anim, line 2: there is no pose \"nowhere\" above")]
    [InlineData("pose a\n  Arm 0 0\n", "test.anim, line 2: \"Arm 0 0\" needs three numbers")]
    [InlineData(
        "pose a\n  Arm 0 0 0\nclip c 1\n  0 a\nanimator x\n  state S c then T",
        "test.anim, line 5: animator x has no state \"T\""
    )]
    [InlineData("clip a\n  b.scale 0 1\n\nclip c 1\n  b.scale 0 1", "test.anim, line 1: clip a has no length")]
    [InlineData("dance\n", "test.anim, line 1: a name is missing")]
    [InlineData(
        "clip a 1\n  badge 0 1",
        "test.anim, line 2: \"badge\" should be a time, or \"object.member\" and its keys"
    )]
    [InlineData("clip a 1\n  badge.scale 0 1, 2", "test.anim, line 2: \"2\" needs a time and a value")]
    [InlineData(
        "clip a 1\n  b.scale 0 1\nanimator x\n  state S a\nanimator y : x\n  use b a",
        "test.anim, line 6: animator x has no clip \"b\""
    )]
    public void Errors_in_animation_files_are_reported_with_their_line(string text, string message)
    {
        Assert.Equal(message, Assert.Throws<InvalidDataException>(() => AnimationFile.Read(text, "test.anim")).Message);
    }
}
