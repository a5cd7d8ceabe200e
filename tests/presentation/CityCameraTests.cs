/*
 * Runs the real game client and checks where the camera of the town stands after the intro, drags,
 * scrolls and taps, and what it draws. Most tests play a session through PlaySession and a Driver,
 * while the intro and the scene test build their own ClientServerPair. The static helpers read the
 * active camera and its director afresh at each use, so they need a loaded town. Positions are
 * compared on the ground plane, where a window pixel is turned into a world point and back into a
 * claim about the camera.
 */
namespace Korvo.Tests.Presentation;

using System.Numerics;
using Citizens;
using Korvo.App;
using Korvo.Const;
using Korvo.ContentBuilder.Models;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.Presentation;
using Korvo.UI;

/// <summary>The camera of the real town, moved by the player.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class CityCameraTests
{
    static CameraDirectorCity Director => SceneObject.FindActiveComponents<CameraDirectorCity>()[0];
    static float X => Camera.Main.Transform.Position.X;

    /// <summary>
    /// Follows the ray through a window pixel to the plane Y = 0. The distance solves Origin.Y + t
    /// * Direction.Y = 0: from a height of 20 with a Direction.Y of -0.5, t is 40. The ray must
    /// point downwards, because a level or rising one has no ground point in front of the camera.
    /// </summary>
    static Vector3 GetGroundPoint(Vector2 point)
    {
        var ray = Camera.Main.ScreenPointToRay(point);
        return ray.GetPoint(-ray.Origin.Y / ray.Direction.Y);
    }

    /// <summary>A point near the middle of the window, which no bubble covers.</summary>
    static Vector2 FindFreeGround()
    {
        var hits = new List<UiHit>();
        // Climbs the vertical middle line of the window from 30% to 70% of its height in steps of
        // 2% and takes the first point where the interface reports no hit.
        for (float up = 0.3f; up < 0.7f; up += 0.02f)
        {
            var point = Camera.Main.PixelSize * new Vector2(0.5f, up);
            UiInput.RaycastAll(point, hits);
            if (hits.Count == 0)
                return point;
        }
        throw new InvalidOperationException("There are bubbles everywhere.");
    }

    /// <summary>
    /// Checks the four corners of the window, where the view reaches furthest. A corner that looks
    /// at or above the horizon is skipped, which also keeps GetGroundPoint from dividing by zero or
    /// returning a point behind the camera.
    /// </summary>
    static void AssertSeesOnlyLand()
    {
        foreach (var corner in new Vector2[] { new(0, 0), new(1, 0), new(0, 1), new(1, 1) })
        {
            if (Camera.Main.ScreenPointToRay(corner * Camera.Main.PixelSize).Direction.Y >= 0)
                continue; // sky
            var ground = GetGroundPoint(corner * Camera.Main.PixelSize);
            // The area is flat, so the Z of the world becomes the Y of the vector.
            Assert.True(TownLand.Area.Contains(new Vector2(ground.X, ground.Z)), $"The land ends before {ground}.");
        }
    }

    [Fact]
    public void The_town_intro_plays_before_the_interface_and_popups_appear()
    {
        using var pair = new ClientServerPair(isDrawn: true);
        var game = new Driver(pair);
        var events = new List<string>();
        pair.Client.Start();
        // Subscribed right after the start, before the waiting loop advances the game, so that the
        // sounds of the intro end up in the list.
        pair.GetService<GameMessenger>()
            .Subscribe<PlayAudioEventSignal>(signal => events.Add(signal.EventReference.Path));
        bool hasBegun = false;
        pair.GetService<UIMessenger>().Subscribe("CityPresentation", _ => hasBegun = true);
        pair.WaitUntil(
            () =>
            {
                // Runs on each poll, since an open window would otherwise hold up the way to the
                // town.
                NewGuestAutomation.ConfirmWindows();
                return hasBegun;
            },
            "the town intro"
        );
        // Stands in for a popup that waits for the main screen. It shares the list with the
        // sounds, so the last entry tells whether the popup or a sound came later.
        pair.GetService<MainScreenWaiter>().AddWaitElement(0, _ => events.Add("prompt"), true);

        Assert.Equal(CameraPointType.CityPreview, Director.CurrentPoint);
        Assert.Equal("clouds", events[^1]);
        // A very wide window shows the most land at the sides, so the preview point is tried there
        // before the usual size returns.
        Device.ReportSize(2560, 1080);
        AssertSeesOnlyLand();
        Device.ReportSize(1280, 720);
        // No text on the screen means that the interface is still hidden during the intro.
        Assert.Empty(Screen.Texts);
        for (int i = 1; i <= 4; i++)
            game.SaveScreenshot($"Opening {i}").Pair.Step(14);
        pair.WaitUntil(
                () => !Director.InAnimation && Director.CurrentPoint == CameraPointType.CityCenter,
                "the arrival"
            )
            .Step(20);
        // The interface comes first: 20 steps after the arrival its texts are there but the prompt
        // is not, and 10 steps later the prompt has run.
        Assert.Contains("Storage", Screen.Texts);
        Assert.DoesNotContain("prompt", events);
        pair.Step(10);
        Assert.Equal("prompt", events[^1]);

        // The intro is played only once.
        pair.GetService<GameMessenger>().RaiseEvent(new SceneLoadedSignal("Scene_City"));
        // Together with the scene signal this repeats the events of an arrival in town. A second
        // intro would move the camera point away from CityCenter or add a sound after the prompt.
        pair.GetService<GameMessenger>().RaiseEvent<SplashScreenHidedSignal>(null);
        Assert.Equal(CameraPointType.CityCenter, Director.CurrentPoint);
        Assert.Equal("prompt", events[^1]);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(480, 720)]
    [InlineData(2560, 1080)]
    [InlineData(3840, 1080)]
    public void Dragging_keeps_the_ground_under_the_pointer_within_the_town_limits(int width, int height) =>
        PlaySession.New.Run(game =>
        {
            game.Resize(width, height);
            // The free point is searched after the resize, because the bubbles lie elsewhere in a
            // window of another shape.
            var grip = FindFreeGround();
            var held = GetGroundPoint(grip);
            var start = X;
            game.Drag(grip, grip + new Vector2(50, 0));
            Assert.InRange(Vector3.Distance(held, GetGroundPoint(grip + new Vector2(50, 0))), 0, 0.01f);
            // The ground follows the pointer, so a drag to the right moves the camera to the left
            // and X falls.
            Assert.True(X < start - 0.5f, $"The camera went from {start} to {X}.");

            // A drag over the whole window width is meant to overshoot, so the camera has to stop
            // exactly at the end point: to the right ends at CityLeft, to the left at CityRight.
            foreach (var (way, end) in new[] { (width, CameraPointType.CityLeft), (-width, CameraPointType.CityRight) })
            {
                grip = FindFreeGround();
                game.Drag(grip, grip + new Vector2(way, 0)).SaveScreenshot($"Town {end} {width}");
                Assert.Equal(Director.GetPoint(end).GetScreenPose().Position, Camera.Main.Transform.Position);
                AssertSeesOnlyLand();
            }
            // The camera still stands at its right end. Widening the window there must not uncover
            // anything beyond the land, although no drag follows.
            game.Resize(2560, 1080);
            AssertSeesOnlyLand();

            float before = X;
            // A drag that begins on the guest moves nothing, and as it is no tap either, the town
            // stays the current node.
            game.Drag(Driver.GetScreenPoint("Guest"), grip);
            Assert.Equal(before, X);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void The_camera_does_not_jump_back_if_the_player_presses_during_a_scroll() =>
        PlaySession.New.Run(game =>
        {
            // The first scroll only measures where the garden lies. The second one leads away, and
            // the check for a distance of more than 1 ensures that the third has a real way to go.
            Director.ScrollCameraToTargetId("house_garden");
            game.Pair.Step(30);
            float end = X;
            Director.ScrollCameraToTargetId("house_mine");
            game.Pair.Step(30);
            Assert.NotEqual(end, X, 1f);

            Director.ScrollCameraToTargetId("house_garden");
            // Three steps leave the scroll unfinished, so the press falls into the middle of it.
            // The camera must still reach the garden and not return to where it was at the press.
            game.Pair.Step(3);
            PlayerInput.MovePointer(FindFreeGround());
            PlayerInput.PressPointer();
            game.Pair.Step(30);
            Assert.Equal(end, X, 0.1f);
            // Ends the press, so that the pointer is not left held down when the session closes.
            PlayerInput.ReleasePointer();
        });

    [Theory]
    [InlineData("house_forge", CameraPointType.HouseForge)]
    [InlineData("house_townhall", CameraPointType.HouseTownhall)]
    [InlineData("house_mine", CameraPointType.HouseMine)]
    public void Tapping_a_building_highlights_it_and_closing_it_restores_the_camera(
        string house,
        CameraPointType point
    ) =>
        PlaySession.New.Run(game =>
        {
            var building = SceneObject.Find($"{house}_pivot").FindDescendant("Site");
            // Moves the camera off its usual place, so that restoring it differs from going to a
            // default point. The drag starts on the building itself and must not count as a tap on
            // it.
            game.Drag(Driver.GetScreenPoint(building), Driver.GetScreenPoint(building) - new Vector2(90, 0));
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            var dragged = Camera.Main.Transform.Position;

            game.Tap(building).CheckScreen($"Town {house}");
            Assert.Equal(point, Director.CurrentPoint);
            // The layer is what sets the building apart from the darkened town, and closing has to
            // put it back to the default.
            Assert.Equal("SelectedBuilding", LayerNames.GetLayerName(building.Layer));
            Assert.Equal(house, game.GetService<CacheDataController>().GetData<CityHouse>("SelectedHouse").Type);
            Assert.NotNull(SceneObject.Find("StencilFaderObject"));

            // A tap beside the building closes it.
            game.Tap("200,200");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Equal(LayerNames.Default, building.Layer);
            Assert.Null(SceneObject.Find("StencilFaderObject"));
            Assert.True(Vector3.Distance(dragged, Camera.Main.Transform.Position) < 0.001f);
        });

    /// <summary>
    /// The expected X of 3 is that of the pivot made below. A quest id leads there through its
    /// citizen, and for house_townhall, which names both a quest and a building, the quest wins.
    /// </summary>
    [Theory]
    [InlineData("house_barracks", -9)] // the end of its range
    [InlineData("errand", 3)]
    [InlineData("house_townhall", 3)] // also the id of a quest
    [InlineData("citizen", 3)]
    [InlineData("house_garden", -5.2f)]
    [InlineData("nothing", -2.4f)]
    public void The_camera_scrolls_to_a_citizen_a_building_or_a_pivot(string target, float x) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var pivot = new SceneObject().AddComponent<CityHouseTooltipPivot>();
            pivot.position = new(3, 0, 0);
            game.GetService<SpecialReactiveProperty<CityPivotsData>>().Value.AddRuntimePivotData("citizen", pivot);
            SceneObject.Find("Traffic").Destroy(); // the citizens of this test do not move
            game.Pair.Step();
            // The stranger comes first and has no pivot, so a lookup that took the first citizen
            // instead of the matching id would fail.
            game.GetService<CitizensStorage>().UpdateCitizens([new() { Id = "stranger" }, new() { Id = "citizen" }]);
            game.GetService<SmallQuestsController>()
                .UpdateData(new() { Id = target == "house_townhall" ? target : "errand", CitizenUId = "citizen" });
            // The expected positions apply to this window size.
            game.Resize(1024, 768);
            Director.ScrollCameraToTargetId(target);
            game.WaitForIdle();
            Assert.Equal(x, X, 0.01f);
        });

    [Fact]
    public void The_post_processing_setting_applies_to_camera_and_volume() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // Off comes before on, so the loop ends with both switched on, which the last part of
            // the test relies on.
            foreach (bool isOn in new[] { false, true })
            {
                game.GetService<ClientSettingsController>().ChangeSetting(ClientSettingType.PostProcessing, isOn);
                Assert.Equal(isOn, Camera.Main.PostProcessing);
                Assert.Equal(isOn, Camera.Main.DrawsHalos);
            }
            // Called directly and not through the setting, the controller of the town turns off
            // the halos but leaves the flag of the camera as it was.
            Scenes.Find("Scene_City").Container.Resolve<MainCameraController>().SetPostProcessing(false);
            Assert.True(Camera.Main.PostProcessing);
            Assert.False(Camera.Main.DrawsHalos);
        });

    /// <summary>
    /// Each row lists the screens entered in turn and the state at the start and at the end of the
    /// last entry. "on" means that the camera draws its original layers. For "Hero Cover", the
    /// profile scene is still active when Cover starts to open, and the town is active again once
    /// it is open.
    /// </summary>
    [Theory]
    [InlineData("Hero", "off Scene_Profile, off Scene_Profile")]
    [InlineData("Hero Popup", "off Scene_Profile, off Scene_Profile")]
    [InlineData("Hero Plain", "on Scene_City, on Scene_City")]
    [InlineData("Hero Cover", "off Scene_Profile, off Scene_City")]
    [InlineData("Hero New", "on Scene_Profile, off Scene_City")]
    public void A_covering_screen_hides_the_world_and_activates_its_own_scene(string way, string expected)
    {
        using var pair = new ClientServerPair().StartGame();
        var nodes = NavigationGraph
            .CreateReader(_ => { })
            .Read(
                "test",
                """
                screen Plain
                screen Cover
                  views TownScreenView
                  covers
                screen New : Cover
                  views FullInventoryScreenView
                screen Hero : Cover
                  switch-scene
                  scene Scene_Profile
                  scene-after Scene_City
                popup Popup
                """
            )
            .Nodes.OfType<KorvoUIScreenNode>()
            .ToDictionary(node => node.Name);
        // Kept in a variable because the loop also examines the camera while its object is
        // inactive.
        var camera = Camera.Main;
        var mask = Camera.Main.CullingMask;
        var seen = new List<string>();
        // Cover goes first, so that each way starts from a world that is already hidden. Each node
        // is sent twice, as started and as finished, which makes six entries for "Hero Cover".
        foreach (string node in way.Split(' ').Prepend("Cover"))
        foreach (bool isStarted in new[] { true, false })
        {
            Channel.Send(new EnterNodeMessage(isStarted, null, nodes[node]));
            seen.Add($"{(camera.CullingMask == mask ? "on" : "off")} {Scenes.Active.Name}");
            // Besides the layer mask, the whole camera object is switched off as long as the
            // profile scene is active.
            Assert.Equal(Scenes.Active.Name != "Scene_Profile", camera.Object.ActiveSelf);
        }
        Assert.Equal(expected, string.Join(", ", seen[^2..]));
    }
}
