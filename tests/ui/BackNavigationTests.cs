namespace Korvo.Tests.UI;

using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class BackNavigationTests
{
    /// <param name="steps">The names to tap. "Back" is the Escape key.</param>
    /// <param name="seen">The screen at the end, and a text that must be visible there.</param>
    [Theory]
    // The key closes what was opened last, and nothing else.
    [InlineData("clock, swap, Back", "TownScreenNode: Use a stone")]
    [InlineData("clock, swap, Back, Back", "TownScreenNode: Battle")]
    [InlineData("School, Research, Bigger Bellows, Back", "TechnologyScreenNode: Bigger Bellows")]
    [InlineData("Craft, Merging, Merge, ?, Back", "MergeItemPopupNode: Add a catalyst")]
    // After the return, the player's earlier selection is still there.
    [InlineData("Battle, Campaign, Visiting Hours, bread, Back", "MapScreenNode: Possible rewards")]
    [InlineData("Heroes, Who wears what, Amara, coin, Back", "HeroesInventoryNode: Stargazer's Hat")]
    [InlineData("Without Even Listening, Story, Every Day a Little, bread, Back", "QuestScreenNode: Show me")]
    public void Back_closes_only_what_was_opened_last(string steps, string seen) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            foreach (string step in steps.Split(", "))
                (step == "Back" ? game.GoBack() : game.Tap(step)).Wait(1);
            string[] place = seen.Split(": ");
            Assert.Equal(place[0], Screen.CurrentNode);
            Assert.False(DialogWindow.IsAnyShowed);
            game.ExpectVisible(place[1]);
        });
}
