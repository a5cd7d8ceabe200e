namespace Korvo.Tests.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>The tutorials that follow the player, played by somebody who only does what they show.</summary>
[Collection(nameof(OneClient))]
public sealed class GuideTests
{
    const string Town = "TownScreenNode";

    [Theory]
    [InlineData("yes")]
    [InlineData("no")]
    public void A_craft_is_begun_hurried_and_taken(string isHard) => Walk.Through("new", isDrawn: false, walk: game =>
    {
        game.Get<CraftStorage>().SelectTargetRecipe("make_plank");
        Scripts.Run($"BaseCratTutorial make_plank plank IsHard={isHard}");
        var pupil = new Pupil(game);
        bool isTaken = false;
        game.Get<GameMessenger>().Subscribe<CraftReceivedCompleteSignal>(_ => isTaken = true);
        pupil.Follow(() => isTaken);
        Assert.Equal("OpenCraftButton Shadow close ShowSpeedUpButton InstantCraftButton", string.Join(' ', pupil.Pressed));
        game.Wait(TimeSpan.FromSeconds(1));
        Assert.Null(pupil.Shown);
        game.Tap("Storage");
        Assert.NotEqual(Town, Sight.Node);
    });

    [Fact]
    public void Who_forges_can_take_what_he_has_made_and_go_on() => Walk.Through("middle", isDrawn: false, walk: game =>
    {
        game.Get<CraftStorage>().SelectTargetRecipe("make_mace_1");
        Scripts.Run("BaseMiniGameTutorial make_mace_1 wpn_hammer_tank_01");
        var pupil = new Pupil(game).Follow(() => Sight.Node == Smithing.Screen);
        game.AwaitForge().Smith().Rest();
        Assert.Equal(Smithing.Reward, Sight.Node);
        game.Tap("Take").GoHome().Tap("Storage").Tap("Storage"); // The first tap finds the blocker, which has nothing left to guard.
        Assert.NotEqual(Town, Sight.Node);
    });
}
