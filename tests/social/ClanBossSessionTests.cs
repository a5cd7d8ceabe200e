/*
 * Plays a client against a local server around the clan's boss: fighting him, leaving early,
 * coming too late, opening a chest, and the numbers shown on the way. Each test passes a lambda to
 * a PlaySession, taps through the screens, and changes the server's side with RunTurn. The outcome
 * is read from the screen and from ClansStorage.BossData, the client's model of the boss. Three
 * tests feed UpdateChestData directly, so the model then holds values that the server did not
 * send; they end by refreshing clan_chest.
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

/// <summary>Sessions with the clan's boss.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ClanBossSessionTests
{
    [Fact]
    public void Fighting_the_clan_boss_adds_its_wounds_to_the_chest() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // The same object is read before and after the battle, so the checks below also rely
            // on updates being written into it and not into a new one.
            var boss = game.GetService<ClansStorage>().BossData;
            // Fills the current chest. The next one has room for everything that one battle can add.
            game.RunTurn(turn =>
                    turn.GetClanMembers().Last().RecordBossWounds(boss.WoundsForChest - boss.WoundsInChest)
                )
                .WaitForIdle();
            // Read only after the wait above, so that the wounds which filled the chest are
            // already in it. Read earlier, the totals expected below would be too low.
            int before = boss.ClanWounds;
            game.Tap("Clan").Tap("Members").Tap("Old Bartholomew").Tap("Our clan").WaitForIdle();
            game.Tap("fight")
                .CheckScreen("Clan boss warning")
                .Tap("Fight")
                .EnterArena()
                .ExpectVisible("activities.clan_boss".Translate())
                .PlaceHeroes();
            // The pattern is anchored at both ends and the names are sorted, so exactly two loops
            // may play: the music and one of the two airs. A third loop, or a missing one, fails
            // here.
            Assert.Matches("^boss-music (lair|grotto)-air$", GetPlayingMusic());
            game.StartRound().WaitForResult();
            // The battle's own count is what the result screen, the player's wounds, the clan's
            // total and the cached member are compared with below.
            int wounds = PlacementActions.Battle.BossData.WoundsCount.Value;
            // With 0 wounds, the sums below would be right even if the battle had added nothing.
            Assert.True(wounds > 10);
            game.ExpectVisible($"{wounds}").CheckScreen("Clan boss result");
            game.ExpectVisible("clan_boss.score_text".Translate());
            int missing = boss.WoundsForChest - boss.WoundsInChest;
            // The chest is filled while the result is still on the screen, so the total and the
            // text about the chest must change there without being opened again. Another member
            // has to do it, because the player's own wounds are expected to stay the same.
            game.RunTurn(turn => turn.GetClanMembers().Last().RecordBossWounds(missing));
            // Keeps the expected total in step. If the clan had 1000 wounds, the chest lacked 200
            // and the battle brought 50, the screen must show 1250.
            before += missing;
            game.ExpectVisible($"Clan total: {before + wounds}")
                .ExpectVisible("clan_boss.score_filled".Translate())
                .Tap("Leave")
                .WaitUntil(() => Screen.CurrentNode == "ClansScreenNode", "the clan")
                .WaitForIdle()
                .Pair.Step(60);
            game.CheckScreen("Clan boss fought");
            // The player's count has only his own battle in it, while the clan's also has what the
            // other member added before and after.
            Assert.Equal(wounds, boss.PlayerWounds);
            Assert.Equal(before + wounds, boss.ClanWounds);
            Assert.False(boss.IsBossBattleAvailable);
            // The member entity in the cache is a separate place for the same number. It must be
            // updated too, or a member's page would go on showing the old wounds.
            Assert.Equal(
                wounds,
                game.GetService<CacheDataController>()
                    .GetData<ClanMemberEntity>(UIConst.SELECTED_CLAN_MEMBER)
                    .InflictedWounds
            );
            Assert.Equal("", GetPlayingMusic());

            // Sounds that do not loop are left out, since whether they still play depends on the
            // moment. Sorting makes the text independent of the mixer's order.
            static string GetPlayingMusic() =>
                string.Join(
                    ' ',
                    Mixer
                        .GetSoundsInBank("bank:/Battle_Music")
                        .Where(sound => !sound.IsStopped && sound.Event.Loops)
                        .Select(sound => sound.Event.Name)
                        .Order()
                );
        });

    /// <summary>
    /// Members is the last tab opened before the return to town. The boss card must therefore
    /// choose the boss's tab itself; if the clan's screen came back as it was left, there would be
    /// no "fight" to tap.
    /// </summary>
    [Fact]
    public void The_boss_card_opens_the_boss_whichever_clan_tab_was_open_before() =>
        PlaySession.Late.WithoutWindow.Run(game =>
            game.Tap("Clan")
                .Tap("Members")
                .ReturnToTown()
                .Tap("Battle")
                .Tap("step")
                .Tap("Clan boss")
                .Tap("fight")
                .ExpectVisible("Fight")
        );

    [Fact]
    public void Leaving_a_boss_battle_after_losing_the_clan_shows_a_message() =>
        PlaySession.Late.Run(game =>
        {
            // Runs a fixed number of steps and does not wait for the result, so that the clan can
            // be lost while the battle is still open.
            game.Tap("Clan").Tap("fight").Tap("Fight").EnterArena().PlaceHeroes().StartRound().Pair.Step(900);
            // This happens on the server's side only. The client stays in the arena and has to
            // cope with it when the battle ends.
            game.RunTurn(turn => turn.LeaveClan(turn.FindClan()));
            game.Tap("settings").Tap("Leave").CheckScreen("Clan boss left").Tap("Yes, leave").WaitForResult();
            game.ExpectVisible("clan_boss.score_alone".Translate())
                .CheckScreen("Clan boss result without a clan")
                .Tap("Leave");
            game.WaitUntil(() => Screen.CurrentNode == "ClansScreenNode", "the clans").WaitForIdle().Pair.Step(60);
            game.CheckScreen("Clans after the lair");
        });

    [Fact]
    public void Leaving_the_only_boss_battle_of_the_day_always_needs_confirmation() =>
        PlaySession.Late.Run(game =>
        {
            const string Silence = "Don't ask again for 24 hours";
            // An ordinary battle comes first, because its question has the option to be silent.
            // From here on, ordinary battles can be left without being asked.
            game.StartBattle("camp_1_2")
                .Tap("settings")
                .Tap("Leave")
                .Tap(Silence)
                .Tap("Yes, leave")
                .WaitForResult()
                .ReturnToTown();
            game.Tap("Clan")
                .Tap("fight")
                .Tap("Fight")
                .EnterArena()
                .Tap("settings")
                .Tap("Leave")
                .CheckScreen("Clan boss question");
            Assert.Equal("BattleClosePopupNode", Screen.CurrentNode);
            // The question must appear although it was silenced a moment ago, and it must not
            // offer to be silenced.
            Assert.Empty(Screen.FindObjects(Silence));
            game.Tap("Yes, leave").WaitForResult().ReturnToTown();
            // There is no "Yes, leave" this time. The test gets to the result only if the silence
            // for ordinary battles has outlasted the boss's question.
            game.StartBattle("camp_1_2").Tap("settings").Tap("Leave").WaitForResult();
        });

    [Fact]
    public void A_battle_finished_after_the_boss_left_is_shown_as_not_counted() =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors("MissedBattleStep")
                .Tap("Clan")
                .Tap("fight")
                .Tap("Fight")
                .EnterArena()
                .PlaceHeroes()
                .StartRound()
                .Pair.Step(900);
            // Only the server's clock is moved, and only once the battle is under way, so the boss
            // is gone by the time the result is sent.
            game.Pair.Server.Time.Now += TimeSpan.FromDays(1);
            game.Tap("settings").Tap("Leave").Tap("Yes, leave").WaitForResult();
            game.ExpectVisible("clan_boss.score_late".Translate()).CheckScreen("Clan boss result after he has left");
            // The battle ran for 900 steps, but its wounds must not be credited to the player for
            // the boss who is there now.
            Assert.Equal(0, game.GetService<ClansStorage>().BossData.PlayerWounds);
        });

    [Fact]
    public void Returning_after_the_boss_left_refunds_the_price_and_the_attempt() =>
        PlaySession.Late.Run(game =>
        {
            // Taken before the price is paid. With 50 bread and a price of 6, the amount goes from
            // 50 to 44 and must be 50 again at the end. Nothing else may change it in those three
            // days.
            long bread = game.GetCurrencyAmount("food");
            game.AllowErrors("error_clan_boss_left").Tap("Clan").Tap("fight").Tap("Fight").EnterArena();
            // The battle was entered but no round was started, so the restarted client comes back
            // to a battle whose boss is gone.
            game.RestartAfter(TimeSpan.FromDays(3))
                .Wait(2)
                .CheckScreen("Clan boss gone")
                .ExpectVisible("error_clan_boss_left".Translate());
            Assert.Equal(bread, game.ReturnToTown().GetCurrencyAmount("food"));
            Assert.True(game.GetService<ClansStorage>().BossData.IsBossBattleAvailable);
        });

    [Fact]
    public void The_chest_of_the_previous_boss_opens_once_and_in_its_colour() =>
        PlaySession.Late.Run(game =>
        {
            var boss = game.GetService<ClansStorage>().BossData;
            var chests = BuiltContent.Game.Tables.ClanBoss.Chests;
            game.RunTurn(turn =>
            {
                // Wounds come from the last entry, and the chest's number is the count of entries.
                // With five entries these are index 4 and chest 5. The refresh comes last so that
                // it covers both changes.
                turn.RecordBossWounds(chests[^1].Wounds);
                turn.Account.ClanBoss.Chest = chests.Count;
                turn.Refresh(RemoteEventName.clan_chest);
            });
            game.Tap("Clan").WaitForIdle().CheckScreen("Clan boss");
            game.Tap("contents").CheckScreen("Clan boss chests").GoBack();
            long coins = game.Inventory.GetItem("soft").ItemCount;
            // A double click may be faster than the server's reply.
            game.Wait(0.5)
                .TapWithoutWaiting("Open previous chest")
                .TapWithoutWaiting("Open previous chest")
                .Pair.Step(200);
            // The second tap arrives when the chest may already be open, and it must not lead to
            // an error message.
            Assert.Empty(Screen.FindObjects("Oh dear"));
            game.CheckScreen("Clan boss chest");
            Assert.NotEqual(Color.White, boss.CachedRewardChestColor);
            game.Tap("Collect").WaitForIdle();
            // The rewards may have several entries of the same currency, so they are added up.
            // With 500 coins and entries of 30 and 20, exactly 550 must be there; a chest paid
            // twice would give 600.
            long won = boss.CollectedRewards.Where(item => item.ItemId == "soft").Sum(item => item.ItemCount);
            Assert.True(won > 0);
            Assert.Equal(coins + won, game.Inventory.GetItem("soft").ItemCount);
            Assert.False(boss.CanCollectChest);
        });

    [Fact]
    public void The_bar_shows_chest_progress_and_players_without_bread_get_a_shop_button() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            game.Tap("Clan").WaitForIdle();
            // The bar's width at no progress and at full progress. Halfway is (9 + 516) / 2 =
            // 262.5, which a float holds exactly, so the widths can be compared without a
            // tolerance.
            const float Empty = 9;
            const float Full = 516;
            // The chest begins at 100 wounds. An update by which it needs none is incomplete, and changes nothing.
            var cases = new[]
            {
                (Wounds: 900, Next: 300, Price: 9999, Width: Full, Button: "bank"),
                (Wounds: 100, Next: 100, Price: 1, Width: Full, Button: "bank"),
                (Wounds: 200, Next: 300, Price: 1, Width: (Empty + Full) / 2, Button: "fight"),
            };
            // The order matters. The first case is (900 - 100) / (300 - 100) = 4 times the way and
            // stops at full. The second must leave that width and the shop button in place,
            // although its price is only 1. The third is (200 - 100) / 200, which is half.
            foreach (var (wounds, next, price, width, button) in cases)
            {
                game.GetService<ClansStorage>()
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
                game.WaitForIdle().ExpectVisible(button);
                Assert.Equal(width, Screen.FindObjects("wounds").Single().Rect.Width);
            }
            game.RunTurn(turn => turn.Refresh(RemoteEventName.clan_chest));
        });

    /// <summary>Even if several updates arrive at once, only the list closes, and not the clan's screen.</summary>
    [Fact]
    public void The_list_of_chest_contents_closes_when_the_boss_can_be_fought() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            void UpdateBoss(bool hasFought) =>
                game.GetService<ClansStorage>()
                    .UpdateChestData(new() { WasInBattle = hasFought, BossVisualId = "anvilgut" });

            game.Tap("Clan").WaitForIdle().Tap("contents").WaitForIdle();
            // Shows first that an update alone does not close the list while the boss cannot be
            // fought.
            UpdateBoss(hasFought: true);
            game.WaitForIdle();
            Assert.Equal("ClanBossChestPossibleRewardsNode", Screen.CurrentNode);
            // There is no wait between the two. If each of them closed the topmost screen, the
            // second would close the clan's.
            UpdateBoss(hasFought: false);
            UpdateBoss(hasFought: false);
            game.WaitForIdle();
            Assert.Equal("ClansScreenNode", Screen.CurrentNode);
            game.RunTurn(turn => turn.Refresh(RemoteEventName.clan_chest));
        });

    /// <summary>Items are sorted by their chance, and those with a chance of 0 are left out.</summary>
    [Fact]
    public void The_clan_boss_model_reflects_the_servers_data() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var storage = game.GetService<ClansStorage>();
            var food = ItemType.COIN.Of("food", 1);
            var boss = storage.BossData;
            ChanceShortItemDto Piece(string id, float chance) =>
                new()
                {
                    Item = ItemType.ITEM.Of(BuiltContent.Game.Config.ItemArtifacts.Find(item => item.BID == id).ID, 1),
                    DropChance = chance,
                    MinCount = 1,
                    MaxCount = 1,
                };
            // The pieces are given out of order, with food between them and the impossible one
            // last, so that sorting, filtering and separating can each be seen in the result.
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
            // An empty price is not a free battle: the amount is 0, but it counts as too high.
            Assert.True(boss.PriceTooHigh);
            Assert.Equal(0, boss.BattlePrice);
            Assert.True(boss.IsBossBattleAvailable);
            // The reset time of 1 is long past, and the remaining time stops at 0 instead of
            // becoming negative.
            Assert.Equal(0, boss.SecondsToNextUpdate);
            Assert.Equal("Anvilgut", boss.BossName);
            // The server sends fractions and the model holds percentages: 0.4 becomes 40 and 0.1
            // becomes 10.
            Assert.Equal(
                [40f, 10f],
                boss.CurrentChest.PossibleArtifacts.ConvertAll(item => ((ChanceItemArtifact)item).DropChance)
            );
            Assert.Single(boss.CurrentChest.PossibleOtherRewards);
            // The update says nothing about the next chest. Its list must still exist and be
            // empty.
            Assert.Empty(boss.NextChest.PossibleArtifacts);
            game.RunTurn(turn => turn.Refresh(RemoteEventName.clan_chest));
        });
}
