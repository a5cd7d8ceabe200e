namespace Korvo.Tests.Presentation;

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

/// <summary>The x position of each camera point is its number, and the camera needs a second to reach it.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CameraDirectorTests : PointerFixture
{
    /// <summary>The height of the second set of points, for players who have chosen it.</summary>
    const float OtherHeight = 9;

    readonly CameraDirectorData _points;

    public CameraDirectorTests()
    {
        _points = CreatePoints("main", 0);
        Signals.Subscribe<ChangeCameraPositionSignal>(signal => _signals.Add($"{signal.FromPoint}>{signal.ToPoint}"));
        Signals.Subscribe<ChangeCameraPositionCompleteSignal>(signal => _signals.Add($"at:{signal.Point}"));
        Signals.Subscribe<StartBattleDelaySignal>(_ => _signals.Add("delay"));
        Signals.Subscribe<ShowBattleScreenEndSignal>(_ => _signals.Add("shown"));
    }

    static CameraDirectorData CreatePoints(string name, float y)
    {
        var data = new SceneObject(name).AddComponent<CameraDirectorData>();
        foreach (var point in new[] { CityCenter, CityLeft, CityRight, BattlePrepare, BattleStart })
            data.CameraPointDatas.Add(
                new()
                {
                    PointType = point,
                    MoveTime = 1,
                    aspectPointDatas = [new() { Position = new((int)point, y, 0), FOV = 30 }],
                }
            );
        return data;
    }

    CameraDirector NewDirector() => AddComponent<CameraDirector>(_camera.Object, ("camera", _camera));

    void OnDone(CameraPointType point) => _signals.Add($"done:{point}");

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
        Device.Resize(width, height);

        var pose = point.GetScreenAspect();

        Assert.Equal(10 * expectedPose, pose.FOV, 0.01f);
        Assert.Equal(0, Angles.GetDifference(10 * expectedPose - 35, pose.Rotation.Y), 0.05f);
    }

    [Fact]
    public void A_portrait_window_shows_as_much_width_as_the_narrowest_defined_aspect()
    {
        var point = new CameraPointData { aspectPointDatas = [new() { CameraAspect = Aspect_4x3_1_33, FOV = 42 }] };
        var upright = point.GetNearestAspect(0.67f);
        Assert.Equal(1.33f * HalfHeight(42), 0.67f * HalfHeight(upright.FOV), 0.001f);

        static float HalfHeight(float fov) => MathF.Tan(float.DegreesToRadians(fov) / 2);
    }

    /// <summary>
    /// A second move that may not interrupt the first one is ignored. At the end of a move, its callback runs ("done"),
    /// and then a signal is raised ("at").
    /// </summary>
    [Theory]
    [InlineData(CityRight, false, "CityCenter>CityLeft done:CityLeft at:CityLeft", CityLeft)]
    [InlineData(CityRight, true, "CityCenter>CityLeft CityLeft>CityRight done:CityRight at:CityRight", CityRight)]
    // The camera is already on its way there, so the second callback runs at once.
    [InlineData(CityLeft, true, "CityCenter>CityLeft done:CityLeft done:CityLeft at:CityLeft", CityLeft)]
    [InlineData(HouseFarm, true, "CityCenter>CityLeft done:CityLeft at:CityLeft", CityLeft)] // there is no such point
    public void Only_one_camera_move_runs_at_a_time(
        CameraPointType second,
        bool mayInterrupt,
        string expected,
        CameraPointType end
    )
    {
        var director = NewDirector();
        director.MoveToPosition(CityLeft, OnDone);
        _fixture.Step(30);
        Assert.Equal(((int)CityCenter + (int)CityLeft) / 2f, X); // Half of the second that a move takes has passed.
        Assert.Equal(CityLeft, director.CurrentPoint);
        Assert.True(director.InAnimation);

        director.MoveToPosition(second, OnDone, mayInterrupt);
        _fixture.Step(70);
        Assert.Equal(expected, TakeSignals());
        Assert.Equal((int)end, X);
        Assert.False(director.InAnimation);
    }

    [Fact]
    public void A_move_without_duration_ends_in_the_next_frame_and_can_start_another()
    {
        var director = NewDirector();
        _points.GetPoint(CityLeft).MoveTime = 0;
        director.MoveToPosition(CityLeft, _ => director.MoveToPosition(CityRight, OnDone, isCanInterrupt: true));
        Assert.Equal("CityCenter>CityLeft", TakeSignals());

        // The callback runs before the signal of the arrival, and starts the next move.
        _fixture.Step();
        Assert.Equal("CityLeft>CityRight at:CityLeft", TakeSignals());
        Assert.True(director.InAnimation);
    }

    [Fact]
    public void At_a_moving_point_the_camera_moves_with_it()
    {
        var cart = PlaceCameraOnCart(NewDirector());
        cart.Position = new(5, 0, 0);
        _fixture.Step();

        Assert.Equal((int)CityRight + 5, X);
        Assert.Equal("", TakeSignals());
    }

    [Fact]
    public void The_camera_returns_to_its_saved_position_and_leaves_a_moving_point()
    {
        var director = NewDirector();
        director.ReturnToSavedPoint(OnDone);
        Assert.Equal("", TakeSignals()); // No position has been saved yet.

        _camera.Transform.Position = new(-7, 0, 0);
        director.SaveCurrentPoint();
        var cart = PlaceCameraOnCart(director);

        director.ReturnToSavedPoint(OnDone);
        cart.Position = new(50, 0, 0);
        _fixture.Step(70);
        Assert.Equal(-7, X);
        Assert.Equal("CityRight>CityCenter done:CityCenter at:CityCenter", TakeSignals());
        Assert.Null(SceneObject.Find("Relative")); // the object that has moved the camera with the cart

        // The saved position has not changed the point itself.
        director.SetCameraToPosition(CityCenter);
        Assert.Equal((int)CityCenter, X);
    }

    /// <summary>Places the camera at the point CityRight, which moves with the returned cart.</summary>
    Transform PlaceCameraOnCart(CameraDirector director)
    {
        var cart = new SceneObject("cart").Transform;
        _points.GetPoint(CityRight).RelativeTransform = cart;
        director.SetCameraToPosition(CityRight);
        return cart;
    }

    [Fact]
    public void A_clip_of_the_current_point_plays_to_its_end()
    {
        _camera.Object.AddComponent<ClipPlayer>();
        var director = NewDirector();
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
        _fixture.Step(25);
        Assert.Equal(3, X);
        Assert.Equal("", TakeSignals());

        // The clip takes half a second, which is 30 frames.
        _fixture.Step(10);
        Assert.Equal("nod", TakeSignals());
    }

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
        var presentation = AddComponent<BattlePresentation>(new SceneObject(), ("showTime", 1f));
        Messages.Raise("BattlePrepare");
        Messages.Raise("BattlePrepare");
        return presentation;
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, OtherHeight)]
    public void The_battle_intro_runs_its_steps_in_order_with_either_set_of_points(bool usesOtherPoints, float height)
    {
        var presentation = StartBattle(round: 0, usesOtherPoints);

        // What has happened shortly before the end of each second, and whether the interface of the battle is visible.
        var seconds = new[]
        {
            ("", false),
            ("BattleStart>BattlePrepare delay", false), // The camera starts to move. "delay" is a StartBattleDelaySignal.
            ("at:BattlePrepare", true), // It has arrived.
            ("shown", true), // a ShowBattleScreenEndSignal
        };
        foreach (var (signals, isVisible) in seconds)
        {
            _fixture.Step(50);
            Assert.Equal(signals, TakeSignals());
            Assert.Equal(isVisible, presentation.IsVisible.Value);
            _fixture.Step(10);
        }
        Assert.Equal(height, _camera.Transform.Position.Y);
    }

    [Fact]
    public void A_later_battle_round_skips_the_intro_and_waits_for_its_screen()
    {
        StartBattle(round: 1);
        Assert.Equal("delay", TakeSignals()); // the StartBattleDelaySignal, at once and without a camera move
        _fixture.Step(200);
        Assert.Equal("", TakeSignals());

        // The screen starts to appear, and is then fully shown.
        var screen = _fixture.CreateUiObject("PreBattleScreenView", _fixture.Canvas).AddComponent<View>();
        Channel.Send(new ViewShowMessage(isStarted: true, screen));
        Channel.Send(new ViewShowMessage(isStarted: false, screen));
        _fixture.Step(200);
        Assert.Equal("shown", TakeSignals());
    }
}
