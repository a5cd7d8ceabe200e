/*
 * Presses the filming keys in town and in a battle, first with the video mode off, when they must
 * do nothing, and then with it on. Down and Up switch the camera between overview and usual view,
 * U toggles the interface, and Space stops and resumes the battle. The results are read from the
 * camera, the shadows, the clock and the battle's update counter.
 */
namespace Korvo.Tests.DevTools;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Presentation;
using Korvo.Settings;

/// <summary>The keys for people who film the game. Without that mode, they have no effect.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class VideoKeyTests
{
    static CameraDirector Camera => SceneObject.FindActiveComponents<CameraDirector>().Single();

    /// <summary>
    /// Takes one label of the town as a sign of the whole interface, so it is of use only in town.
    /// </summary>
    static bool IsUiShown() => Screen.Texts.Contains("Battle");

    [Fact]
    public void In_town_the_video_keys_show_an_overview_and_hide_the_interface() =>
        PlaySession.Late.Run(game =>
        {
            float usual = Shadows.Distance;
            game.PressKey(Key.Down).PressKey(Key.U);
            Assert.Equal(CameraPointType.CityCenter, Camera.CurrentPoint);
            Assert.True(IsUiShown());

            game.GetService<VideoProductionMode>().SetVideoProdMode(true);
            game.PressKey(Key.Down).PressKey(Key.U).Wait(2).SaveScreenshot("Video town");
            Assert.Equal(CameraPointType.CityPreview, Camera.CurrentPoint);
            Assert.Equal(150, Shadows.Distance);
            Assert.False(IsUiShown());
            game.PressKey(Key.U).PressKey(Key.Up).Wait(2);
            Assert.Equal(CameraPointType.CityCenter, Camera.CurrentPoint);
            Assert.Equal(usual, Shadows.Distance);
            Assert.True(IsUiShown());
        });

    [Fact]
    public void In_a_battle_the_video_keys_pause_and_resume() =>
        PlaySession.Late.Run(game =>
        {
            game.StartBattle("camp_1_3").PlaceHeroes().StartRound().Wait(2).PressKey(Key.Space);
            Assert.Equal(1, Clock.TimeScale);
            game.GetService<VideoProductionMode>().SetVideoProdMode(true);
            game.PressKey(Key.Space);
            // Read right after the pause, since the counter must still have this value after the
            // long wait.
            int at = PlacementActions.Battle.UpdateId.Value;
            game.Wait(20);
            Assert.Equal(0, Clock.TimeScale);
            Assert.Equal(at, PlacementActions.Battle.UpdateId.Value);
            game.PressKey(Key.Space).Wait(1);
            // The lower bound shows that the battle runs again, the upper one that it does not
            // catch up on the paused time: from 100, the counter may reach 105 to 130.
            Assert.InRange(PlacementActions.Battle.UpdateId.Value, at + 5, at + 30);
            game.PressKey(Key.U);
            Assert.Empty(Screen.Texts);
            // Space pauses the battle once more, so giving up is tried while time stands still.
            game.PressKey(Key.U).PressKey(Key.Space).GiveUp(); // The player can leave without pressing the key again.
        });
}
