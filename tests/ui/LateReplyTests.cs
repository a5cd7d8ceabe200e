namespace Korvo.Tests.UI;

using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class LateReplyTests
{
    /// <param name="asks">The buttons by which the player sends a request.</param>
    /// <param name="leaves">The buttons by which he leaves before the reply arrives.</param>
    /// <param name="place">The screen on which he must stay.</param>
    /// <param name="isRefusal">If true, the reply is an error, which is shown on any screen.</param>
    [Theory]
    [InlineData("Town hall, bolt, Use one", "Back, Back", Driver.TownNode, false)]
    [InlineData("Craft, Workshop, Craft", "close, Storage", "InventoryScreenNode", false)]
    [InlineData("Friends, Heroes", "Back, Back", Driver.TownNode, true)]
    public void A_late_reply_does_not_move_the_player_to_another_screen(
        string asks,
        string leaves,
        string place,
        bool isRefusal
    ) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors("error_player_not_found");
            var server = game.Pair.Server;
            server.FakeReplies[RemoteEventName.player_public] = new() { Error = "error_player_not_found" };

            // Leaves one free workbench, because the recipes close when the player uses the last one.
            int free = game.GetService<Player>().FreeSlotsCount.FreeSlotsCount;
            game.RunTurn(turn =>
                {
                    for (; free > 1; free--)
                        turn.ExecuteRequest(
                            RemoteEventName.craft_start,
                            new CraftRequestDto { CraftId = "make_bow_1" }
                        );
                    turn.Refresh(RemoteEventName.player);
                })
                .WaitForIdle();

            server.Delay = TimeSpan.FromSeconds(5);
            foreach (string step in asks.Split(", "))
                game.Tap(step);
            foreach (string step in leaves.Split(", "))
                _ = step == "Back" ? game.GoBack() : game.Tap(step);
            Assert.Equal(place, Screen.CurrentNode);

            game.Wait(3).Wait(3);
            if (isRefusal)
                game.Tap("OK").Wait(1);
            Assert.Equal(place, Screen.CurrentNode);
            Assert.False(DialogWindow.IsAnyShowed);
        });
}
