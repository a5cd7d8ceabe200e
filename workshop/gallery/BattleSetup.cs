/*
 * Makes the client show battle results and replay lists from invented data. Two means are used:
 * entries in the server's FakeReplies, which answer the client's requests, and broadcasts, which
 * reach it unasked. FakeLeagueChange builds on FakeRatedResult, which sets a standing before and
 * after the duel and ends with FakeBattleResult. The replay methods set a reply and then open the
 * window.
 */
namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI.Window;

/// <summary>
/// Fakes results of battles and lists of replays, to show their windows without a battle on the server.
/// </summary>
public static class BattleSetup
{
    const int RatingBefore = 1190;

    /// <summary>
    /// Ordered from lowest to highest, because FakeLeagueChange compares positions to tell a
    /// promotion from a demotion.
    /// </summary>
    static readonly string[] Leagues = ["bronze", "silver", "gold", "crystal", "crown"];

    public static InventoryItemDto CreateCurrency(string id, int count) =>
        new()
        {
            TemplateId = id,
            Types = ItemType.COIN,
            Count = count,
        };

    /// <summary>
    /// These methods are called on a Driver like its own, and each returns a driver, so that calls
    /// can be chained.
    /// </summary>
    extension(Driver game)
    {
        /// <summary>Ends the prepared battle at once, with this result.</summary>
        public Driver FakeBattleResult(BattleResultModel result)
        {
            // Hands the result straight to the client's controller, so no fight is needed. An
            // arena must be open already, as FakeRatedResult ensures with EnterArena.
            PlacementActions.GetService<BattleEndController>().BattleComplete(result);
            return game.WaitForResult();
        }

        /// <param name="pushes">Pushes that arrive before the result.</param>
        public Driver FakeRatedResult(
            int ratingChange,
            AccountLadderState state,
            int wins,
            params (RemoteEventName Name, object Body)[] pushes
        )
        {
            var server = game.Pair.Server;
            var ladder = game.GetService<LadderController>();
            // The standing before the battle. A gain of 24 with wins 2 goes from rating 1190 and 1
            // win to 1214 and 2 wins; a loss of 18 goes to 1172 and leaves the wins at 2. A change
            // of 0 counts as a loss.
            FakeStanding(RatingBefore, ratingChange > 0 ? wins - 1 : wins, played: 2);
            // Makes the client load the first standing, so the reply has to be in place by now.
            ladder.UpdateAllLadderData(onUpdateComplete: null, "LadderUpdated");
            game.ReceiveDuel().EnterArena();

            // Replaces the reply before the broadcast, so that a client that asks again because of
            // the update gets the new standing.
            FakeStanding(RatingBefore + ratingChange, wins, played: 3);
            server.Game.Broadcast(
                RemoteEventName.ladder_update,
                new LadderUpdateDto { PreviousEloRating = RatingBefore, CurrentEloRating = RatingBefore + ratingChange }
            );
            // Sent before the result, and followed by a wait, so that the client has handled them
            // when the result window opens.
            foreach (var (name, body) in pushes)
                server.Game.Broadcast(name, body);
            game.WaitForIdle()
                .FakeBattleResult(
                    new()
                    {
                        BattleType = BattleType.RATING_PVP,
                        Status = ratingChange > 0 ? BattleEnd.Win : BattleEnd.Lose,
                        Reward = ratingChange > 0 ? [CreateCurrency("soft", 450)] : [],
                    }
                );
            // Later requests for the standing no longer get the invented one.
            server.FakeReplies.Remove(RemoteEventName.ladder_player);
            return game;

            // The tier is silver in both standings, whichever leagues FakeLeagueChange is given;
            // those travel in its push.
            void FakeStanding(int rating, int chestWins, int played) =>
                server.FakeReplies[RemoteEventName.ladder_player] = new ExpandedLadderAccountModel
                {
                    EloRating = rating,
                    TierId = Leagues[1],
                    state = state,
                    CurrentBattleCountForChest = chestWins,
                    TargetBattleCountForChest = 3,
                    RewardChestDailyLimit = 2,
                    CalibrationBattlesPlayed = played,
                    CalibrationBattlesNeeded = 5,
                    Price = [ItemType.COIN.Of(PlayerCurrencies.FOOD, 4)],
                };
        }

        /// <summary>
        /// Fakes a rated battle that has moved the player to another league, and shows its result. The button there
        /// opens the screen of the new league.
        /// </summary>
        public Driver FakeLeagueChange(string oldLeague, string newLeague, params InventoryItemDto[] gifts)
        {
            // From bronze (0) to silver (1) is up. The same league twice is not, and an unknown
            // name has the index -1, below all the others.
            bool isUp = Array.IndexOf(Leagues, newLeague) > Array.IndexOf(Leagues, oldLeague);
            return game.FakeRatedResult(
                ratingChange: isUp ? 24 : -18,
                AccountLadderState.PLAYING,
                wins: 2,
                (
                    RemoteEventName.pvp_tier_update,
                    new PvPRewardDto
                    {
                        PastTierId = oldLeague,
                        NewTierId = newLeague,
                        IsPromotion = isUp,
                        Rewards = [.. gifts],
                    }
                )
            );
        }

        public Driver FakeReplays(params BattleInviteCallbackReplay[] replays)
        {
            // The reply must be set before the message opens the window that asks for the list. It
            // stays set afterwards.
            game.Pair.Server.FakeReplies[RemoteEventName.replay_list] = new ReplayListCallbackModel
            {
                Battles = [.. replays],
            };
            return game.SendUiMessage(ReplayViewController.OpenMessage);
        }

        /// <summary>Fakes a list of story battles, and between them some against other players.</summary>
        public Driver FakeReplays(int count)
        {
            return game.FakeReplays([.. Enumerable.Range(0, count).Select(CreateReplay)]);

            BattleInviteCallbackReplay CreateReplay(int number)
            {
                // With a count of 8, the replays 1, 4 and 7 are against players. These have a
                // rival and an avatar but no title, while the story battles have a title alone.
                bool isAgainstPlayer = number % 3 == 1;
                // The id is the product as 12 hex digits without the first four: number 0 gives
                // 00009e3779b1 and thus 9e3779b1-0. Each replay is five hours older than the one
                // before, and numbers 1, 5, 9 and so on are lost.
                return new()
                {
                    ServerId = $"{(number + 1) * 2654435761L:x12}"[4..] + "-0",
                    DateTime = game.Pair.Server.Time.Now.AddHours(-5 * number).ToUnixTimeMilliseconds(),
                    Title = isAgainstPlayer ? null : $"camp_2_{number + 1}.name",
                    AvatarEnemy = isAgainstPlayer ? "hero_2" : null,
                    Rival = isAgainstPlayer ? "Anselm Kettleburn" : null,
                    IsWon = number % 4 != 1,
                    EnemyVisualIds = isAgainstPlayer ? ["hero_2", "hero_4", "hero_7", "hero_9"] : ["wisp", "bogling"],
                };
            }
        }
    }
}
