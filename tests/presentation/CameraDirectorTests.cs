/*
 * Checks how the camera travels between named points, how its pose adapts to the window, and how
 * the battle intro uses it. The constructor creates a set of points and writes the director's
 * signals as text into one list, to which callbacks are added as well. A test starts a director or
 * a battle, steps frames, and compares the camera's X and the list with what it expects.
 * AssertSignals empties the list, so each call covers only what has happened since the previous
 * one. Times are given in seconds, with 60 frames to a second.
 */
namespace Korvo.Tests.Presentation;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Presentation;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.CameraAspectType;
using static Korvo.Const.CameraPointType;

[Collection(nameof(SingleClientCollection))]
public sealed class CameraDirectorTests : PointerFixture
{
    /// <summary>The height of the second set of points, for players who have chosen it.</summary>
    const float OtherHeight = 9;

    /// <summary>Half of the frames that a move to another point takes.</summary>
    const int HalfMove = 30;

    /// <summary>
    /// The set named "main". Tests change its points, for example their move time or clips, even
    /// after the director has started.
    /// </summary>
    readonly CameraDirectorData _points;

    public CameraDirectorTests()
    {
        // The points are created here, before any test adds a director, because the director
        // places the camera at one of them when it starts.
        _points = CreatePoints("main", 0);
        Signals.Subscribe<ChangeCameraPositionSignal>(signal =>
            _signals.Add($"leaves {signal.FromPoint} for {signal.ToPoint}")
        );
        Signals.Subscribe<ChangeCameraPositionCompleteSignal>(signal => _signals.Add($"arrives at {signal.Point}"));
        Signals.Subscribe<StartBattleDelaySignal>(_ => _signals.Add(nameof(StartBattleDelaySignal)));
        Signals.Subscribe<ShowBattleScreenEndSignal>(_ => _signals.Add(nameof(ShowBattleScreenEndSignal)));
    }

    static CameraDirectorData CreatePoints(string name, float y)
    {
        var data = new SceneObject(name).AddComponent<CameraDirectorData>();
        // HouseFarm is deliberately not in this list, since one test needs a point that the scene
        // lacks.
        foreach (var point in new[] { CityCenter, CityLeft, CityRight, BattlePrepare, BattleStart })
            data.CameraPointDatas.Add(
                new()
                {
                    PointType = point,
                    MoveTime = 1,
                    aspectPointDatas = [new() { Position = new(GetX(point), y, 0), FOV = 30 }],
                }
            );
        return data;
    }

    /// <summary>Each point is at another place.</summary>
    static float GetX(CameraPointType point) => 10 * (int)point;

    /// <summary>Creates a director, which places the camera at its first point, CityCenter.</summary>
    CameraDirector StartAtCenter() => AddComponent<CameraDirector>(_camera.Object, ("camera", _camera));

    /// <summary>
    /// This makes 70 frames: a whole move of 60 and ten to spare. A move that has already run
    /// halfway, or was replaced halfway, also ends within them.
    /// </summary>
    void FinishMove() => _fixture.Step(2 * HalfMove + 10);

    void OnDone(CameraPointType point) => _signals.Add($"callback for {point}");

    /// <summary>Checks all signals and callbacks since the last call.</summary>
    void AssertSignals(params string[] expected)
    {
        // The lists must match in order and length, so an unexpected signal or a wrong order fails
        // as well.
        Assert.Equal(expected, _signals);
        _signals.Clear();
    }

    /// <summary>
    /// Rounding removes the small errors of the movement, so that tests can compare with exact
    /// numbers.
    /// </summary>
    float X => MathF.Round(_camera.Transform.Position.X, 2);

    /// <summary>
    /// There are poses for five aspect ratios: 1.33, 1.77, 2.00, 2.11 and 2.44. The ratio of the window is rounded to
    /// two digits.
    /// </summary>
    /// <param name="expectedPose">The number of a pose, from 0 to 4, or a value between two of them.</param>
    [Theory]
    [InlineData(1000, 1000, 0)] // narrower than all
    [InlineData(1330, 1000, 0)]
    [InlineData(1920, 1080, 1 + (1.78f - 1.77f) / (2.00f - 1.77f))]
    [InlineData(2400, 1080, 3 + (2.22f - 2.11f) / (2.44f - 2.11f))]
    [InlineData(5120, 1440, 4)] // wider than all
    public void The_camera_pose_is_interpolated_for_the_aspect_ratio_of_the_window(
        int width,
        int height,
        float expectedPose
    )
    {
        CameraAspectType[] aspects =
        [
            Aspect_4x3_1_33,
            Aspect_16x9_1_77,
            Aspect_16x8_2_00,
            Aspect_19x9_2_11,
            Aspect_22x9_2_44,
        ];
        // Pose i has a field of view of 10 * i and an angle of 10 * i - 35, so both values tell
        // which pose was used. For 2400x1080 the ratio is 2.22, a third of the way from 2.11 to
        // 2.44. That is pose 3.33, with a field of view of 33.3 and an angle of -1.67.
        var poses = aspects.Select(
            (aspect, i) =>
                new AspectPointData
                {
                    CameraAspect = aspect,
                    FOV = 10 * i,
                    Rotation = new(0, 10 * i - 35, 0), // The angle passes 0 between the last two.
                }
        );
        var point = new CameraPointData { aspectPointDatas = [.. poses.Reverse()] }; // Their order does not matter.
        Device.ReportSize(width, height);

        var pose = point.GetScreenPose();

        Assert.Equal(10 * expectedPose, pose.FOV, 0.01f);
        // The angles are compared by their difference on the circle, because -1.67 and 358.33
        // degrees are the same direction.
        Assert.Equal(0, Angles.GetDifference(10 * expectedPose - 35, pose.Rotation.Y), 0.05f);
    }

    [Fact]
    public void A_portrait_window_shows_as_much_width_as_the_narrowest_defined_aspect()
    {
        var point = new CameraPointData { aspectPointDatas = [new() { CameraAspect = Aspect_4x3_1_33, FOV = 42 }] };
        var upright = point.GetNearestAspect(0.67f);
        // Half the visible width is the aspect ratio times the tangent of half the field of view.
        // For 42 degrees at 1.33 this is about 0.51, so at 0.67 the field of view must grow to
        // about 74.6 degrees.
        Assert.Equal(1.33f * HalfHeight(42), 0.67f * HalfHeight(upright.FOV), 0.001f);

        static float HalfHeight(float fov) => MathF.Tan(float.DegreesToRadians(fov) / 2);
    }

    [Fact]
    public void A_camera_move_ends_with_a_callback_and_a_signal()
    {
        var director = StartMoveToLeft();
        _fixture.Step(HalfMove);
        // After half the time the camera is exactly midway between the two points.
        Assert.Equal((GetX(CityCenter) + GetX(CityLeft)) / 2, X);
        // The director names the target as its current point as soon as the move starts, not when
        // the camera arrives.
        Assert.Equal(CityLeft, director.CurrentPoint);
        Assert.True(director.InAnimation);

        FinishMove();
        Assert.Equal(GetX(CityLeft), X);
        Assert.False(director.InAnimation);
        // The callback runs before the signal of the arrival. Another test below starts a new move
        // from the callback and depends on this order.
        AssertSignals("leaves CityCenter for CityLeft", "callback for CityLeft", "arrives at CityLeft");
    }

    /// <summary>Lets the camera move from the point CityCenter to CityLeft.</summary>
    CameraDirector StartMoveToLeft()
    {
        var director = StartAtCenter();
        director.MoveToPosition(CityLeft, OnDone);
        return director;
    }

    [Theory]
    [InlineData(CityRight, false)] // The second move may not interrupt the first.
    [InlineData(HouseFarm, true)] // The scene has no such point.
    public void A_move_that_is_not_possible_is_ignored(CameraPointType second, bool mayInterrupt)
    {
        var director = StartMoveToLeft();
        _fixture.Step(HalfMove);
        // An ignored request leaves no trace: it has no signal, its callback does not run, and the
        // first move reaches its end undisturbed.
        director.MoveToPosition(second, OnDone, mayInterrupt);
        FinishMove();

        Assert.Equal(GetX(CityLeft), X);
        Assert.False(director.InAnimation);
        AssertSignals("leaves CityCenter for CityLeft", "callback for CityLeft", "arrives at CityLeft");
    }

    [Fact]
    public void A_move_that_may_interrupt_replaces_the_running_one()
    {
        var director = StartMoveToLeft();
        _fixture.Step(HalfMove);
        director.MoveToPosition(CityRight, OnDone, isCanInterrupt: true);
        FinishMove();

        Assert.Equal(GetX(CityRight), X);
        Assert.False(director.InAnimation);
        // The second signal names CityLeft as its start, although the camera was only halfway
        // there. The replaced move gets neither its callback nor an arrival.
        AssertSignals(
            "leaves CityCenter for CityLeft",
            "leaves CityLeft for CityRight",
            "callback for CityRight",
            "arrives at CityRight"
        );
    }

    [Fact]
    public void A_move_ends_at_its_point_even_if_the_camera_was_scrolling()
    {
        var mover = AddComponent<CameraMover>(_camera.Object, ("left", CityCenter), ("right", CityRight));
        // The director is given the mover, so that it can end a scroll which would otherwise pull
        // the camera away.
        var director = AddComponent<CameraDirector>(_camera.Object, ("camera", _camera), ("mover", mover));
        mover.ScrollToPosition(GetX(CityRight));
        // The move takes 6 frames, and FinishMove runs 70. A scroll that went on after the move
        // would therefore show in the final X.
        director.MoveToPosition(CityLeft, overrideTime: 0.1f); // shorter than the scroll
        FinishMove();
        Assert.Equal(GetX(CityLeft), X);
    }

    [Fact]
    public void A_second_move_to_the_same_point_runs_its_callback_at_once()
    {
        var director = StartMoveToLeft();
        _fixture.Step(HalfMove);
        // The target is already the current point, so no new move starts, even though it may
        // interrupt. The first move keeps running and still reports its own end.
        director.MoveToPosition(CityLeft, _ => _signals.Add("second callback"), isCanInterrupt: true);
        AssertSignals("leaves CityCenter for CityLeft", "second callback");

        FinishMove();
        Assert.Equal(GetX(CityLeft), X);
        Assert.False(director.InAnimation);
        AssertSignals("callback for CityLeft", "arrives at CityLeft");
    }

    [Fact]
    public void A_move_without_duration_ends_in_the_next_frame_and_can_start_another()
    {
        var director = StartAtCenter();
        // Changing the time after the director has started is enough, as the director reads it
        // when a move begins.
        _points.GetPoint(CityLeft).MoveTime = 0;
        // The inner move may interrupt, so it does not depend on whether the first move still
        // counts as running during its callback.
        director.MoveToPosition(CityLeft, _ => director.MoveToPosition(CityRight, OnDone, isCanInterrupt: true));
        AssertSignals("leaves CityCenter for CityLeft");

        // The callback runs before the signal of the arrival, and starts the next move.
        _fixture.Step();
        AssertSignals("leaves CityLeft for CityRight", "arrives at CityLeft");
        // The first move finishes its work after the second has begun. It must not mark the
        // director as idle.
        Assert.True(director.InAnimation);
    }

    [Fact]
    public void At_a_moving_point_the_camera_moves_with_it()
    {
        var cart = PlaceCameraAtPointOnCart(StartAtCenter(), CityRight);
        float xBefore = X;
        Assert.Equal(GetX(CityRight), xBefore);

        cart.Position += new Vector3(5, 0, 0);
        _fixture.Step();

        Assert.Equal(xBefore + 5, X);
        Assert.Empty(_signals); // The director has not moved the camera.
    }

    /// <summary>Places the camera at a point that moves with the returned cart.</summary>
    Transform PlaceCameraAtPointOnCart(CameraDirector director, CameraPointType point = CityRight)
    {
        var cart = new SceneObject("cart").Transform;
        // The point is tied to the cart before the camera is placed there, so that the placement
        // already takes the cart into account.
        _points.GetPoint(point).RelativeTransform = cart;
        director.SetCameraToPosition(point);
        return cart;
    }

    [Fact]
    public void The_camera_leaves_a_moving_point_when_it_returns()
    {
        // Points lie at multiples of 10, so -7 cannot be confused with any of them.
        const float savedX = -7;
        var director = StartAtCenter();
        _camera.Transform.Position = new(savedX, 0, 0);
        director.SaveCurrentPoint();
        var cart = PlaceCameraAtPointOnCart(director);
        cart.Position = new(5, 0, 0);
        _fixture.Step();

        director.ReturnToSavedPoint();
        // The cart jumps after the return has begun. If the camera were still tied to it, the
        // final X would be wrong by the length of that jump.
        cart.Position = new(50, 0, 0); // The camera must not follow the cart any more.
        FinishMove();
        Assert.Equal(savedX, X);
        Assert.Null(SceneObject.Find("Relative")); // the object that has moved the camera with the cart
    }

    [Fact]
    public void The_camera_returns_to_the_place_where_the_player_has_left_it()
    {
        const float savedX = -7;
        var director = StartAtCenter();
        _camera.Transform.Position = new(savedX, 0, 0);
        // What is saved is the camera's present place together with the current point, CityCenter.
        // The return is therefore reported as a move to CityCenter, although it ends at -7.
        director.SaveCurrentPoint();
        director.SetCameraToPosition(CityRight);

        director.ReturnToSavedPoint(OnDone);
        FinishMove();
        Assert.Equal(savedX, X);
        AssertSignals("leaves CityRight for CityCenter", "callback for CityCenter", "arrives at CityCenter");

        // The point itself is still in its old place.
        director.SetCameraToPosition(CityCenter);
        Assert.Equal(GetX(CityCenter), X);
    }

    [Fact]
    public void Without_a_saved_place_the_camera_does_not_return()
    {
        const float currentX = -7;
        var director = StartAtCenter();
        _camera.Transform.Position = new(currentX, 0, 0);

        // Nothing was saved, so the request has no effect at all, and even the callback does not
        // run.
        director.ReturnToSavedPoint(OnDone);
        FinishMove();
        Assert.Equal(currentX, X);
        Assert.Empty(_signals);
    }

    [Fact]
    public void A_clip_of_the_current_point_plays_to_its_end()
    {
        _camera.Object.AddComponent<ClipPlayer>();
        var director = StartAtCenter();
        // The clip has a single key at its start, which puts the camera at X = 3. The clip still
        // lasts its full half second, and this delays the callback.
        var file = AnimationFile.Read(
            """
            pose up
              Camera at 3 0 0
            clip nod 0.5
              0 up
            """,
            "test"
        );
        _points.GetPoint(CityCenter).AnimationClips.Add(file.Clips["nod"]);

        director.PlayAnimation("other", () => _signals.Add("other")); // The point has no such clip, so nothing happens.
        director.PlayAnimation("nod", () => _signals.Add("nod"));
        // After 25 of the 30 frames the pose is applied but the clip has not ended. Ten more
        // frames take it past the end.
        _fixture.Step(25);
        Assert.Equal(3, X);
        Assert.Empty(_signals);

        // The clip takes half a second, which is 30 frames.
        _fixture.Step(10);
        AssertSignals("nod");
    }

    /// <summary>
    /// Rounds count from 0, while the current step of the battle model counts from 1.
    /// </summary>
    const int FirstRound = 0;
    const int SecondRound = 1;

    /// <summary>
    /// Builds what a battle scene needs and starts the intro without stepping a frame, so the
    /// caller sees the state at frame 0. The flag in the invite decides which of the two sets of
    /// points the battle camera uses.
    /// </summary>
    BattlePresentation StartBattle(int round, bool usesOtherPoints = false)
    {
        CreatePoints("other", OtherHeight);
        var invite = new BattleInviteCallbackModel { RoundNumber = round, IsUseAltCDD = usesOtherPoints };
        // The camera uses the following two objects only to get the round.
        var battle = new RemoteBattleModel(
            invite,
            new(),
            Messages,
            null,
            null,
            null,
            null,
            null,
            null,
            null,
            null,
            null,
            null,
            null,
            null
        );
        battle.CurrentStep.Value = round + 1;
        // The services are bound before the components that need them are added.
        _services.BindInstance(invite);
        _services.BindInstance(battle);
        _services.BindInstance(new SceneObject().AddComponent<RoundsData>());
        _services.BindInstance(new RoundController(invite, null, null, null, null, null, null));
        AddComponent<BattleCameraDirector>(
            _camera.Object,
            ("camera", _camera),
            ("start", BattleStart),
            ("points", "main"),
            ("otherPoints", "other")
        );
        // Each step of the intro lasts this one second, on which the frame counts of the tests
        // depend.
        var presentation = AddComponent<BattlePresentation>(new SceneObject(), ("showTime", 1f));
        Messages.Raise("BattlePrepare");
        Messages.Raise("BattlePrepare");
        return presentation;
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, OtherHeight)]
    public void The_battle_camera_uses_the_points_that_the_player_has_chosen(bool usesOtherPoints, float height)
    {
        StartBattle(FirstRound, usesOtherPoints);
        // Without a single frame, the camera already stands at a point of the chosen set, as its
        // height shows.
        Assert.Equal(height, _camera.Transform.Position.Y);

        _fixture.Step(200); // The camera moves to the arena.
        Assert.Equal(GetX(BattlePrepare), X);
        Assert.Equal(height, _camera.Transform.Position.Y);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_battle_intro_runs_one_step_each_second_with_either_set_of_points(bool usesOtherPoints)
    {
        var presentation = StartBattle(FirstRound, usesOtherPoints);
        Assert.False(presentation.IsVisible.Value);
        // The subscription reports later changes but not the present value, which is why that is
        // checked separately above.
        presentation.IsVisible.OnlySubscribe(isVisible => _signals.Add($"interface visible: {isVisible}"));

        // A second is 60 frames. This test looks ten frames before the end of each second, and ten frames after it.
        _fixture.Step(10);
        AssertNextStep("leaves BattleStart for BattlePrepare", nameof(StartBattleDelaySignal));
        AssertNextStep("arrives at BattlePrepare", "interface visible: True");
        AssertNextStep(nameof(ShowBattleScreenEndSignal));
        AssertNextStep(); // Nothing is left.

        void AssertNextStep(params string[] expected)
        {
            _fixture.Step(40);
            Assert.Empty(_signals);
            _fixture.Step(20);
            AssertSignals(expected);
        }
    }

    [Fact]
    public void A_later_battle_round_starts_without_a_camera_move()
    {
        StartBattle(SecondRound);
        // In a later round this signal comes at once, not after the first second.
        AssertSignals(nameof(StartBattleDelaySignal));

        _fixture.Step(200);
        Assert.Equal(GetX(BattleStart), X);
        // The end of the intro is missing too, since it waits for a screen that this test does not
        // show.
        Assert.Empty(_signals);
    }

    [Theory]
    [InlineData(0)] // The screen appears at once.
    [InlineData(200)]
    public void In_a_later_battle_round_the_intro_ends_after_its_screen_has_appeared(int frames)
    {
        StartBattle(SecondRound);
        _fixture.Step(frames);
        // This drops the signal from the start of the battle, so that the following checks concern
        // only the end of the intro.
        _signals.Clear();

        // The screen starts to appear.
        var screen = _fixture.CreateUiObject("PreBattleScreenView", _fixture.Canvas).AddComponent<View>();
        Channel.Send(new ViewShowMessage(isStarted: true, screen));
        // However long the screen takes to appear, the intro must not end before it is fully
        // shown.
        _fixture.Step(frames);
        Assert.Empty(_signals);

        // Now it is fully shown.
        Channel.Send(new ViewShowMessage(isStarted: false, screen));
        _fixture.Step(200);
        AssertSignals(nameof(ShowBattleScreenEndSignal));
    }
}
