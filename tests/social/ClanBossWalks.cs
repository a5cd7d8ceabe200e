/*
 * Follows a player from the town to his clan's boss and back, with a client and a local server
 * running as a pair. Each walk taps its way through the screens, while Act changes things on the
 * server's side, such as a clanmate's blow or the loss of the clan. What he is told is checked on
 * the screen, and what is stored is checked in ClansStorage.BossData. Where a walk hands news to
 * UpdateChestData itself, it ends with a refresh of clan_chest, because the server knows nothing
 * of that news.
 */
namespace Korvo.Tests.Social;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>What a player does about his clan's boss, from the town on.</summary>
[Collection(nameof(OneClient))]
public sealed class ClanBossWalks
{
    [Fact]
    public void A_member_fights_the_boss_once_and_his_wounds_fill_the_chest() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // Held for the whole walk. The later checks see new numbers only because this same
            // object is updated.
            var boss = game.Get<ClansStorage>().BossData;
            // A new chest has room for all that one battle can bring.
            game.Act(turn => turn.Clanmates().Last().WoundBoss(boss.WoundsForChest - boss.WoundsInChest)).Rest();
            // The clanmate's blow must have arrived by now, which is why the walk rests first. It
            // is part of the total that the player's wounds are added to.
            int before = boss.ClanWounds;
            game.Tap("Clan").Tap("Members").Tap("Old Bartholomew").Tap("Our clan").Rest();
            game.Tap("fight")
                .See("Clan boss warning")
                .Tap("Fight")
                .EnterArena()
                .Expect("activities.clan_boss".Translate())
                .PlaceHeroes();
            // Heard gives sorted names with a space between them, so this asks for the music and
            // one air, and for no other loop beside them.
            Assert.Matches("^boss-music (lair|grotto)-air$", Heard());
            game.Fight().AwaitResult();
            // How a battle goes is not fixed here, so its own count is taken and later numbers are
            // derived from it.
            int wounds = Placing.Battle.BossData.WoundsCount.Value;
            // A battle without wounds would prove nothing, since adding 0 leaves each total right.
            Assert.True(wounds > 10);
            game.Expect($"{wounds}").See("Clan boss result");
            game.Expect("clan_boss.score_text".Translate());
            int missing = boss.WoundsForChest - boss.WoundsInChest;
            // The clanmate strikes while the player looks at his result. The text that the chest
            // is filled has to appear on the open screen.
            game.Act(turn => turn.Clanmates().Last().WoundBoss(missing));
            // The expected total must include this blow. From 700 before, 300 missing and 40 of
            // his own, the screen has to say 1040.
            before += missing;
            game.Expect($"By all of you: {before + wounds}")
                .Expect("clan_boss.score_filled".Translate())
                .Tap("Leave")
                .Await(() => Sight.Node == "ClansScreenNode", "the clan")
                .Rest()
                .Pair.Step(60);
            game.See("Clan boss fought");
            // His own count must leave out both blows of the clanmate, and the clan's must have
            // them.
            Assert.Equal(wounds, boss.PlayerWounds);
            Assert.Equal(before + wounds, boss.ClanWounds);
            Assert.False(boss.IsBossBattleAvailable);
            // The chosen member is kept in a cache of his own, apart from the boss's data, so it
            // is checked that the wounds reach him there as well.
            Assert.Equal(
                wounds,
                game.Get<CacheDataController>().GetData<ClanMemberEntity>(UIConst.SELECTED_CLAN_MEMBER).InflictedWounds
            );
            Assert.Equal("", Heard());

            // Takes only loops that have not stopped. A short sound that happens to be fading
            // would otherwise make the result depend on timing.
            static string Heard() =>
                string.Join(
                    ' ',
                    Mixer
                        .SoundsIn("bank:/Battle_Music")
                        .Where(sound => !sound.IsStopped && sound.Event.Loops)
                        .Select(sound => sound.Event.Name)
                        .Order()
                );
        });

    /// <summary>
    /// The clan was left at its list of members. Coming by way of the battles, the card has to
    /// bring up the boss and not that list, or "fight" could not be found.
    /// </summary>
    [Fact]
    public void His_card_leads_to_him_whatever_was_read_of_the_clan_before() =>
        Walk.Late.Undrawn.Through(game =>
            game.Tap("Clan")
                .Tap("Members")
                .GoHome()
                .Tap("Battle")
                .Tap("step")
                .Tap("Clan boss")
                .Tap("fight")
                .Expect("Fight")
        );

    [Fact]
    public void Who_has_no_clan_any_more_when_he_leaves_the_lair_is_told_so() =>
        Walk.Late.Through(game =>
        {
            // Steps are counted instead of awaiting the result, because the clan must be lost
            // before the battle is over.
            game.Tap("Clan").Tap("fight").Tap("Fight").EnterArena().PlaceHeroes().Fight().Pair.Step(900);
            game.Act(turn => turn.LeaveClan(turn.Clan()));
            game.Tap("settings").Tap("Leave").See("Clan boss left").Tap("Yes, leave").AwaitResult();
            // The result must still be shown, with a text for somebody without a clan, and leaving
            // it must lead to the clans' screen rather than to a clan he no longer has.
            game.Expect("clan_boss.score_alone".Translate()).See("Clan boss result without a clan").Tap("Leave");
            game.Await(() => Sight.Node == "ClansScreenNode", "the clans").Rest().Pair.Step(60);
            game.See("Clans after the lair");
        });

    [Fact]
    public void Who_does_not_want_to_be_asked_any_more_is_asked_before_he_gives_up_the_only_try_of_the_day() =>
        Walk.Late.Through(game =>
        {
            const string Silence = "Do not ask again for 24 hours";
            // This battle is there only to switch the question off for ordinary battles. Without
            // it, the question in the lair would prove nothing.
            game.StartBattle("camp_1_2")
                .Tap("settings")
                .Tap("Leave")
                .Tap(Silence)
                .Tap("Yes, leave")
                .AwaitResult()
                .GoHome();
            game.Tap("Clan")
                .Tap("fight")
                .Tap("Fight")
                .EnterArena()
                .Tap("settings")
                .Tap("Leave")
                .See("Clan boss question");
            Assert.Equal("BattleClosePopupNode", Sight.Node);
            // In the lair he is asked all the same, and he is not offered to switch this question
            // off.
            Assert.Empty(Sight.Find(Silence));
            game.Tap("Yes, leave").AwaitResult().GoHome();
            // He leaves without a "Yes, leave", so the question is still switched off for ordinary
            // battles after the one in the lair was answered.
            game.StartBattle("camp_1_2").Tap("settings").Tap("Leave").AwaitResult();
        });

    [Fact]
    public void Who_still_fights_when_the_boss_leaves_is_told_that_it_counts_for_nobody() =>
        Walk.Late.Through(game =>
        {
            game.AllowErrors("MissedBattleStep")
                .Tap("Clan")
                .Tap("fight")
                .Tap("Fight")
                .EnterArena()
                .PlaceHeroes()
                .Fight()
                .Pair.Step(900);
            // The day passes on the server while the battle is open on the client. Moved before
            // the battle, the clock would only bring another boss to fight.
            game.Pair.Server.Time.Now += TimeSpan.FromDays(1);
            game.Tap("settings").Tap("Leave").Tap("Yes, leave").AwaitResult();
            game.Expect("clan_boss.score_late".Translate()).See("Clan boss result after he has left");
            // Nothing of the late battle may be left in the model, although the result was shown.
            Assert.Equal(0, game.Get<ClansStorage>().BossData.PlayerWounds);
        });

    [Fact]
    public void Who_comes_back_after_he_has_left_has_his_bread_and_his_try_again() =>
        Walk.Late.Through(game =>
        {
            // What he has before he pays. Entering the arena takes the price, so the same amount
            // at the end means that it was given back in full.
            long bread = game.Has("food");
            game.AllowErrors("error_clan_boss_left").Tap("Clan").Tap("fight").Tap("Fight").EnterArena();
            // He goes away from an arena where no round has begun, and for longer than the boss
            // stays.
            game.Leave(TimeSpan.FromDays(3)).Wait(2).See("Clan boss gone").Expect("error_clan_boss_left".Translate());
            Assert.Equal(bread, game.GoHome().Has("food"));
            Assert.True(game.Get<ClansStorage>().BossData.IsBossBattleAvailable);
        });

    [Fact]
    public void The_chest_of_the_last_boss_is_opened_in_its_colour() =>
        Walk.Late.Through(game =>
        {
            var boss = game.Get<ClansStorage>().BossData;
            var chests = BuiltContent.Game.Rules.ClanBoss.Chests;
            game.Act(turn =>
            {
                // Both values belong to the last chest in the rules: the wounds it needs, found at
                // index Count - 1, and its number, which is Count. The refresh has to follow them
                // to report both.
                turn.WoundBoss(chests[^1].Wounds);
                turn.Account.Hunter.Chest = chests.Count;
                turn.Refresh(RemoteEventName.clan_chest);
            });
            game.Tap("Clan").Rest().See("Clan boss");
            game.Tap("contents").See("Clan boss chests").Back();
            long coins = game.Inventory.GetItem("soft").ItemCount;
            // A double click may be quicker than the server's answer.
            game.Wait(0.5).Touch("Last boss's chest").Touch("Last boss's chest").Pair.Step(200);
            // Two touches are made before any answer can be awaited, and the second must not end
            // in an error.
            Assert.Empty(Sight.Find("Oh dear"));
            game.See("Clan boss chest");
            Assert.NotEqual(Color.White, boss.CachedRewardChestColor);
            game.Tap("Collect").Rest();
            // Adds up each entry of this currency. If 20 and 5 were won on top of 100, then 125
            // must be there, and not 150 as after a chest that was paid twice.
            long won = boss.CollectedRewards.Where(item => item.ItemId == "soft").Sum(item => item.ItemCount);
            Assert.True(won > 0);
            Assert.Equal(coins + won, game.Inventory.GetItem("soft").ItemCount);
            Assert.False(boss.CanCollectChest);
        });

    [Fact]
    public void The_bar_shows_the_way_to_the_next_chest_and_who_cannot_pay_is_led_to_the_shop() =>
        Walk.Late.Undrawn.Through(game =>
        {
            game.Tap("Clan").Rest();
            // The second tells nothing, so all stays as it was.
            var cases = new[]
            {
                (900, 300, 9999, 516f, "bank"),
                (100, 100, 1, 516, "bank"),
                (200, 300, 1, 262.5f, "fight"),
            };
            // Each case starts from what the one before has left, so they cannot be reordered: the
            // second expects the width and button of the first, not those of its own price of 1.
            // The third has 100 of 200 wounds, half of the way from 9 to 516, which is 262.5. The
            // plain 516 becomes a float because the first case has one.
            foreach (var (wounds, next, price, width, button) in cases)
            {
                game.Get<ClansStorage>()
                    .UpdateChestData(
                        new()
                        {
                            CurrentChestWounds = 100,
                            ClanWounds = wounds,
                            WoundsToNextChest = next,
                            Price = [ItemType.COIN.Of("food", price)],
                            BossVisualId = "anvilgut",
                        }
                    );
                game.Rest().Expect(button);
                // The first case is far beyond the chest, with 800 wounds where 200 are needed,
                // and the bar must stop at its full width.
                Assert.Equal(width, Sight.Find("wounds").Single().Rect.Width);
            }
            game.Act(turn => turn.Refresh(RemoteEventName.clan_chest));
        });

    /// <summary>However much news comes at once, it leaves only the list and not the clan's screen.</summary>
    [Fact]
    public void The_list_of_what_chests_hold_makes_way_when_the_boss_can_be_fought() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // Goes to the model without asking the server. Whatever is not named here keeps the
            // default of a new object.
            void Tell(bool hasFought) =>
                game.Get<ClansStorage>().UpdateChestData(new() { WasInBattle = hasFought, BossVisualId = "anvilgut" });

            game.Tap("Clan").Rest().Tap("contents").Rest();
            // While he cannot fight, news must leave the list open. This also makes the following
            // news a real change.
            Tell(hasFought: true);
            game.Rest();
            Assert.Equal("ClanBossChestPossibleRewardsNode", Sight.Node);
            // Both arrive before the client can rest. The first closes the list, and the second
            // must find nothing more to close.
            Tell(hasFought: false);
            Tell(hasFought: false);
            game.Rest();
            Assert.Equal("ClansScreenNode", Sight.Node);
            game.Act(turn => turn.Refresh(RemoteEventName.clan_chest));
        });

    /// <summary>
    /// Three chests: the fourth level looks like the second entry. Gear that cannot come is not promised.
    /// </summary>
    [Fact]
    public void The_model_says_what_the_server_has_told() =>
        Walk.New.Undrawn.Through(game =>
        {
            var storage = game.Get<ClansStorage>();
            var food = ItemType.COIN.Of("food", 1);
            var boss = storage.BossData;
            // Looks up the number of an item by its readable id, since the server's data has only
            // numbers. The chance is a fraction of 1.
            ChanceShortItemDto Piece(string id, float chance) =>
                new()
                {
                    Item = ItemType.ITEM.Of(BuiltContent.Game.Config.ItemArtifacts.Find(item => item.BID == id).ID, 1),
                    DropChance = chance,
                    MinCount = 1,
                    MaxCount = 1,
                };
            storage.UpdateChestData(
                new()
                {
                    ChestLevel = 4,
                    Price = [],
                    BossVisualId = "anvilgut",
                    WasInBattle = false,
                    NextResetTime = 1,
                    CurrentChest =
                    [
                        Piece("wpn_sword_warrior_01", 0.1f),
                        new() { Item = food },
                        Piece("wpn_axe_warrior_01", 0.4f),
                        Piece("wpn_axe_warrior_02", 0),
                    ],
                }
            );
            // No price at all is treated as one that he cannot pay, even though the amount shown
            // is 0.
            Assert.True(boss.PriceTooHigh);
            Assert.Equal(0, boss.BattlePrice);
            Assert.True(boss.IsBossBattleAvailable);
            // A reset at 1 is far in the past, so there are 0 seconds left and not a negative
            // number.
            Assert.Equal(0, boss.SecondsToNextUpdate);
            Assert.Equal("Anvilgut", boss.BossName);
            // Given as 0.1, 0.4 and 0, they become 40 and 10: turned into percentages, the
            // likeliest first, and the last one dropped.
            Assert.Equal(
                [40f, 10f],
                boss.CurrentChest.PossibleArtifacts.ConvertAll(item => ((ChanceItemArtifact)item).DropChance)
            );
            // The food came without a chance, but it is no gear, so it must be kept among the
            // other rewards.
            Assert.Single(boss.CurrentChest.PossibleOtherRewards);
            // Nothing was told about the next chest, and an empty list has to stand for that.
            Assert.Empty(boss.NextChest.PossibleArtifacts);
            game.Act(turn => turn.Refresh(RemoteEventName.clan_chest));
        });
}
