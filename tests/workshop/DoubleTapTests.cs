namespace Korvo.Tests;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;

[Collection(nameof(OneClient))]
public sealed class DoubleTapTests
{
    const int Parts = 4;

    [Trait("Takes", "long")]
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Who_clicks_twice_pays_once(int part) => Assert.Empty(DoubleTaps.Try(part, Parts));

    /// <summary>What he has just chosen himself is nothing that he has to read first.</summary>
    [Fact]
    public void Who_knows_what_he_wants_chooses_and_does_it_at_once() =>
        Walk.Late.Through(game =>
        {
            game.Tap("Craft").Tap("tabs/Farm").Wait(1);
            int crafts = game.Get<CraftStorage>().AllActiveCraftCount;
            game.Touch("recipes/cloth").Wait(0.2).Touch("StartButton").Rest();
            Assert.Equal(crafts + 1, game.Get<CraftStorage>().AllActiveCraftCount);
        });

    [Fact]
    public void A_question_that_takes_the_place_of_another_has_to_be_read_first() =>
        Walk.Late.Undrawn.Through(game =>
        {
            Ask("message.warning", null);
            game.Wait(0.5);
            var place = Driver.PlaceOf("Yes");
            Device.MovePointer(place);
            game.Wait(2);
            bool isAnswered = false;
            Ask("message.error", () => isAnswered = true);
            game.Wait(0.2).Touch(place).Wait(0.2);
            Assert.False(isAnswered);
            game.Tap("Yes");
            Assert.True(isAnswered);

            static void Ask(string title, Action yes) =>
                DialogWindow.Instance.ShowDialogYesNo(title, "message.warning", yes, null);
        });

    /// <summary>An answer is late, gets lost, or the connection breaks.</summary>
    [Theory]
    [InlineData("late", 2)]
    [InlineData("lost", 35)]
    [InlineData("cut", 5)]
    public void A_button_waits_for_its_answer_but_not_for_ever(string trouble, double seconds) =>
        Walk.Late.Through(game =>
        {
            const string research = "tech_bellows";
            var server = game.Pair.Server;
            game.Act(turn =>
            {
                turn.Account.Technologies.Find(known => known.Id == research).Level = 1;
                turn.GrantBeyondLimits(ItemType.COIN.Of("ingot", 900), ItemType.COIN.Of("soft", 90000));
                turn.Refresh(RemoteEventName.player);
            });
            Open();
            var place = Driver.PlaceOf("affordable");
            if (trouble == "lost")
                server.Lost.Add($"{RemoteEventName.callback}");
            else
                server.IsStuck = true;
            game.AwaitReady(place).Touch(place).Wait(1).Touch(place).Picture($"waits {trouble}").Touch(place);
            if (trouble == "cut")
                server.CutConnections();
            server.IsStuck = false;
            server.Lost.Clear();
            game.Wait(seconds).Settle();
            if (trouble == "cut")
                Open();
            Assert.True(Sight.ButtonAt(Driver.PlaceOf("affordable")).IsReady);
            int? level = null;
            game.Act(turn => level = turn.Account.TechnologyLevel(research));
            Assert.Equal(trouble == "cut" ? 1 : 2, level);

            void Open() => game.GoHome().Tap("School").Tap("Research").Tap("Bigger Bellows");
        });
}
