/*
 * Feeds view components with data and checks the text, colour, picture or child objects that they
 * then show. Most views are built from inline markup, whose attributes name the components and the
 * child objects to switch. GetVisibleNames reads the result as a list of active children. The
 * ladder test instead uses Load to place templates on the town screen, and drives them through the
 * ladder data and a UI message.
 */
namespace Korvo.Tests.Items;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Tests.UI;
using Korvo.UI;

/// <summary>The small views that show prices, grades and the button to a chest.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PriceAndChestWidgetTests
{
    static ItemBase CreateCurrencyItem(Driver game, string id, long count) =>
        game.GetService<ItemFactory>().GetItem(ItemType.COIN.Of(id, count), null);

    /// <summary>
    /// Needs the town screen to be open. The wait comes before the result is read, so that the
    /// template has finished loading.
    /// </summary>
    static SceneObject Load(Driver game, string template)
    {
        var load = ResourceManager.Instance.Instantiate(template, new(View.Find("TownScreenView").Transform));
        game.WaitForIdle();
        return load.Handle.Result;
    }

    /// <summary>
    /// Takes direct children in the order of the markup, so an expected text must list them in that
    /// order.
    /// </summary>
    static string GetVisibleNames(SceneObject root) =>
        string.Join(
            ' ',
            root.Transform.Children.Where(child => child.Object.ActiveSelf).Select(child => child.Object.Name)
        );

    [Fact]
    public void Prices_show_the_owned_amount_and_whether_it_is_enough() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.AllowErrors("Data info is empty");
            long coins = game.Inventory.GetItem("soft").ItemCount;
            var tag = InlineTemplate.Instantiate(
                "<Label is='SubDataViewModel ResourceDataView' negativeColor='FF0A00'/>"
            );
            var views = InlineTemplate.Instantiate(
                "<Object is='PriceComparerDataView' enough='yes' short='no'><Object name='yes'/><Object name='no'/></Object>"
            );
            // One coin more than the player owns is the lowest price out of reach. With 2000000
            // coins the second text would hold 2000000 in red before /2000001, while the first
            // shortens the owned amount to 2M.
            var cases = new[]
            {
                (2000, "2M/2000", "yes"),
                (coins + 1, $"<color=#FF0A00>{coins}</color>/{coins + 1}", "no"),
            };
            // The views are reused, so the second case also shows that the result of the first is
            // undone.
            foreach (var (need, text, shown) in cases)
            {
                tag.GetComponent<SubDataViewModel>().SetData(CreateCurrencyItem(game, "soft", need), "");
                // The text in the list is no price and must not disturb the comparison. The price
                // in "hard" is the same in both cases, so the one in "soft" decides.
                views
                    .GetComponent<PriceComparerDataView>()
                    .SetData(
                        new List<object>
                        {
                            "no currency",
                            CreateCurrencyItem(game, "hard", 1),
                            CreateCurrencyItem(game, "soft", need),
                        }
                    );
                Assert.Equal(text, tag.GetComponent<Label>().Text);
                Assert.Equal(shown, GetVisibleNames(views));
            }
        });

    /// <summary>Each of the three stars is empty (e), or filled (f) with a glow (g). The next one has no glow.</summary>
    [Theory]
    [InlineData(1, "no", "e1 e2 g0 f0"), InlineData(1, "yes", "e2 g0 f0 f1"), InlineData(7, "no", "g0 g1 g2 f0 f1 f2")]
    public void Stars_show_the_current_and_the_next_grade(int stars, string showsNext, string shown) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The nine children stand in the order e, g, f. With one star and showsNext, star 0 is
            // filled and glows, f1 takes the place of e1, and e2 stays empty. Seven stars fill the
            // three places and go no further.
            var row = InlineTemplate.Instantiate(
                $"<Object is='StarDataView' showsNext='{showsNext}' empty='e0 e1 e2' glows='g0 g1 g2' filled='f0 f1 f2'>"
                    + string.Concat("e0 e1 e2 g0 g1 g2 f0 f1 f2".Split(' ').Select(name => $"<Object name='{name}'/>"))
                    + "</Object>"
            );
            row.GetComponent<StarDataView>().SetData(stars);
            Assert.Equal(shown, GetVisibleNames(row));
            // The next star is drawn larger. In these cases f1 is the next star exactly when
            // showsNext is "yes".
            Assert.Equal(showsNext == "yes" ? 1.33f : 1, row.FindDescendant("f1").Transform.LocalScale.X);
        });

    [Fact]
    public void A_red_price_turns_normal_when_it_becomes_affordable() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("Data info is empty");
            var tag = InlineTemplate.Instantiate(
                "<Label is='SubDataViewModel UpdatedResourceColorDataView' color='FFFFFF' negativeColor='FF0000'/>"
            );
            var price = (PlayerCurrency)CreateCurrencyItem(game, "hard", 9999);
            tag.GetComponent<SubDataViewModel>().SetData(price, "");
            Assert.Equal(Color.Parse("FF0000"), tag.GetComponent<Label>().Color);
            // The price drops and the owned amount stays. SetData is not called again, so the view
            // has to notice the change during the wait.
            price.Count.Value = 1;
            game.Wait(1.1);
            Assert.Equal(Color.Parse("FFFFFF"), tag.GetComponent<Label>().Color);
        });

    [Fact]
    public void A_rarity_without_a_picture_keeps_the_previous_picture() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("Data info is empty");
            var ground = InlineTemplate.Instantiate("<Object is='Image RarityImageDataView' kind='ItemMedium'/>");
            // Epic comes first, so that there is a picture to keep when Count, which has none,
            // follows.
            foreach (var rarity in new[] { Rarity.Epic, Rarity.Count })
            {
                ground.GetComponent<RarityImageDataView>().SetData(rarity);
                game.WaitForIdle();
                Assert.Equal("ground-epic", ground.GetComponent<Image>().Sprite?.Name);
            }
        });

    [Fact]
    public void The_progress_towards_the_ladder_chest_is_shown() =>
        PlaySession.New.Run(game =>
        {
            var ladder = game.GetService<LadderStorage>().LadderPlayerData;
            // The two counts differ, so the number of lit markers tells which of them is shown.
            var standing = new ExpandedLadderAccountModel
            {
                CurrentBattleCountForChest = 2,
                CalibrationBattlesPlayed = 1,
            };
            ladder.UpdateData(standing, null);
            var markers = Load(game, "ChestProgress");
            markers.Rect.AnchoredPosition = new(0, 240);
            int Lit() =>
                new[] { "first", "second", "third" }.Count(name =>
                    markers.FindDescendant(name).GetComponent<Image>().Enabled
                );

            // The calibration battles are shown first, and after them the battles for the chest.
            Assert.Equal(standing.CalibrationBattlesPlayed, Lit());
            // Changes the object that UpdateData was given, without calling UpdateData again.
            // After the message the lit markers must go from 1 to 2.
            standing.state = AccountLadderState.PLAYING;
            game.SendUiMessage("LadderUpdated");
            Assert.Equal(standing.CurrentBattleCountForChest, Lit());
            game.CheckScreen("Chest widget");

            // Each call of Stars loads another copy onto the town screen, so these checks follow
            // CheckScreen. The number of stars must match the number of battles in the tables.
            Assert.Equal(BuiltContent.Game.Tables.Ladder.CalibrationBattles, Stars("FirstLeagueProgress"));
            Assert.Equal(BuiltContent.Game.Tables.Ladder.ReturnBattles, Stars("ChestProgress"));

            int Stars(string template) => Load(game, template).Rect.Children[0].Children.Count();
        });
}
