namespace Korvo.Tests.Modes;

using System.Text;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for rated battles, with players who have no client.</summary>
public sealed class LadderRuleTests : IDisposable
{
    readonly InProcessServer _server = new(content: BuiltContent.Game);

    public void Dispose() => _server.Dispose();

    static LadderTables Ladder => BuiltContent.Game.Tables.Ladder;

    /// <summary>The food that a search costs.</summary>
    static long SearchPrice => Ladder.Price.Single().Value;

    TestClient SignIn(string name)
    {
        int id = _server.Game.GetOrCreateGuest(name);
        SavedGame.Get("middle").Load(_server.Game, id);
        _server.Game.RunTurn(
            id,
            turn => turn.Grant(Enumerable.Range(6, 3).Select(mission => ItemType.MISSION.Of($"camp_1_{mission}")))
        );
        var peer = new TestClient(_server, name);
        Assert.Equal("ok", peer.SignIn());
        return peer;
    }

    void RunTurn(TestClient player, Action<Turn> deed) => _server.Game.RunTurn(player.Player.ID, deed);

    string Join(TestClient player) =>
        player.SendRequest(try_join_battle_rating_pvp_queue, new TryPvPBattleStartData()).Error;

    string Leave(TestClient player) =>
        player.SendRequest(try_leave_battle_rating_pvp_queue, new SimpleStringDto()).Error;

    Standing GetStanding(TestClient player) =>
        _server.Game.RunTurn(player.Player.ID, turn => Json.Copy(turn.GetUpdatedStanding()));

    long GetAmount(TestClient player, string item) =>
        _server.Game.RunTurn(player.Player.ID, turn => turn.Account.CountItems(item));

    long GetFood(TestClient player) => GetAmount(player, "food");

    static int CountPushes(TestClient player, RemoteEventName name)
    {
        player.WaitForEvents();
        return player.ReceivedEvents.Count(news => news.name == $"{name}");
    }

    /// <summary>Returns the last opponent that the server has found for this player.</summary>
    static RatingBattleInviteNotificationDTO GetOpponent(TestClient player)
    {
        return Json.Read<RatingBattleInviteNotificationDTO>(player.GetLastPush(battle_rating_invite_notification));
    }

    void Wait(double seconds)
    {
        for (; seconds > 0; seconds -= 0.5)
            _server.Step(TimeSpan.FromSeconds(0.5));
        _server.Socket.DeliverMessages();
    }

    [Fact]
    public void Two_searching_players_are_matched_and_their_ratings_change_once()
    {
        using TestClient ada = SignIn("ada"),
            bob = SignIn("bob");
        Assert.Equal("ok", Join(ada));
        Assert.Equal("ok", Join(bob));
        Assert.Equal(1, CountPushes(ada, battle_rating_invite_notification));
        Assert.Equal(1, CountPushes(bob, battle_rating_invite_notification));
        var opponent = GetOpponent(ada);
        Assert.Equal(bob.Player.ID, opponent.EnemyId);
        Assert.Equal(Ladder.CountdownSeconds, opponent.TimeToStart);

        Wait(Ladder.CountdownSeconds + 1);
        Assert.Equal(1, CountPushes(ada, battle_invite));
        Assert.Equal(1, CountPushes(bob, battle_invite));
        Assert.Equal("error_battle_rival", Join(ada)); // otherwise, a third player could wait for her in vain

        var one = new BattleTestClient(_server, ada);
        var other = new BattleTestClient(_server, bob);
        one.StartRound();
        Assert.Equal("ok", other.SendEvent(battle_leave));
        one.WaitForStatus(BattleStatus.End);
        Wait(1);
        Assert.Equal(1, GetStanding(ada).Wins);
        Assert.Equal(0, GetStanding(ada).Losses);
        Assert.Equal(0, GetStanding(bob).Wins);
        Assert.Equal(1, GetStanding(bob).Losses);

        // Against an equal opponent, a victory counts half of the largest possible change.
        Assert.Equal(Ladder.FirstRating + Ladder.FirstSwing / 2, GetStanding(ada).Rating, 0.01);
        Assert.Equal(2 * Ladder.FirstRating, GetStanding(ada).Rating + GetStanding(bob).Rating, 0.01);
        Assert.Equal(1, CountPushes(ada, ladder_update));
        Assert.Equal(1, CountPushes(bob, ladder_update));

        // Nobody can improve his rating by defeating the same friend again and again.
        Assert.NotEqual(bob.Player.ID, FindNextRival());
        Wait(Ladder.SecondsApart);
        Assert.Equal(bob.Player.ID, FindNextRival());

        int FindNextRival()
        {
            Join(ada);
            Join(bob);
            Wait(Ladder.SearchSeconds + 1);
            int rival = GetOpponent(ada).EnemyId;
            Leave(ada);
            Leave(bob);
            return rival;
        }
    }

    [Fact]
    public void Starting_another_battle_ends_the_search_and_refunds_its_price()
    {
        using var ada = SignIn("ada");
        long food = GetFood(ada);
        Join(ada);
        Assert.Equal("ok", ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" }).Error);
        Assert.Equal(food - BuiltContent.Game.Config.GetMission("camp_1_1").Price[0].Value, GetFood(ada));

        Wait(Ladder.SearchSeconds + Ladder.CountdownSeconds + 2);
        Assert.Equal(0, CountPushes(ada, battle_rating_invite_notification));
    }

    /// <summary>The deposit is the price that the player gets back if the battle cannot be finished.</summary>
    [Fact]
    public void A_search_during_a_battle_does_not_change_the_deposit_of_the_battle()
    {
        using var ada = SignIn("ada");
        Assert.Equal("ok", ada.SendRequest(try_battle_start, new TryBattleStartData { MissionId = "camp_1_1" }).Error);
        string deposit = ReadDeposit();
        long food = GetFood(ada);

        Assert.Equal("ok", Join(ada));
        Assert.Equal(food - SearchPrice, GetFood(ada));
        Assert.Equal(deposit, ReadDeposit());
        Assert.Equal("ok", Leave(ada));
        Assert.Equal(food, GetFood(ada));

        string ReadDeposit() => _server.Game.RunTurn(ada.Player.ID, turn => Json.Write(turn.Account.BattleDeposit));
    }

    [Fact]
    public void A_rated_battle_can_still_be_lost_after_a_restart()
    {
        var ada = SignIn("ada");
        Join(ada);
        Wait(Ladder.SearchSeconds + Ladder.CountdownSeconds + 2);
        var battle = new BattleTestClient(_server, ada).StartRound().WaitForStatus(BattleStatus.Update);
        battle.Socket.Dispose();
        ada.Dispose();
        Wait(1);
        _server.Restart();

        // Her new client gets the information about the opponent again.
        using var back = new TestClient(_server, "ada");
        Assert.Equal("ok", back.SignIn());
        Assert.Equal(1, CountPushes(back, battle_rating_invite_notification));

        // She gives up.
        var fight = new BattleTestClient(_server, back);
        Assert.Equal("ok", fight.SendEvent(battle_leave));
        fight.WaitForStatus(BattleStatus.End);
        Wait(1);
        Assert.Equal(1, GetStanding(back).Losses);
        Assert.True(GetStanding(back).Rating < Ladder.FirstRating);
    }

    /// <param name="isLate">If true, the opponent leaves in the last second of the countdown.</param>
    /// <param name="isLost">If true, he loses his connection instead of leaving the search.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void When_an_opponent_leaves_the_other_player_is_matched_with_a_neighbour(bool isLate, bool isLost)
    {
        using TestClient ada = SignIn("ada"),
            bob = SignIn("bob");
        long food = GetFood(bob);
        Join(ada);
        Join(bob);
        if (isLate)
            Wait(Ladder.CountdownSeconds - 1);
        if (isLost)
            bob.Dispose();
        else
        {
            Assert.Equal("ok", Leave(bob));
            Assert.Equal(1, CountPushes(bob, leave_battle_rating_pvp_queue));
            Assert.Equal(food, GetFood(bob));
        }
        Wait(1);
        Assert.Equal(1, CountPushes(ada, reset_rating_pvp_battle_queue));
        Assert.Equal(0, CountPushes(ada, battle_invite));

        Wait(Ladder.SearchSeconds + 1);
        Assert.NotEqual(bob.Player.ID, GetOpponent(ada).EnemyId);
        Wait(Ladder.CountdownSeconds + 1);
        Assert.Equal(1, CountPushes(ada, battle_invite));

        // It is too late to leave now: the battle goes on, and nothing is paid back.
        Assert.Equal("ok", Leave(ada));
        Assert.Equal(0, CountPushes(ada, leave_battle_rating_pvp_queue));
        Assert.Equal(food - SearchPrice, GetFood(ada));

        // A player who has lost his connection gets his food back when he returns.
        using var back = new TestClient(_server, "bob");
        Assert.Equal("ok", back.SignIn());
        Assert.Equal(food, GetFood(back));
    }

    [Fact]
    public void A_player_alone_on_the_server_meets_a_different_neighbour_each_time()
    {
        using var ada = SignIn("ada");
        const int battles = 8;
        var opponents = new HashSet<int>();
        for (int i = 0; i < battles; i++)
        {
            Join(ada);
            Wait(Ladder.SearchSeconds + 1);
            opponents.Add(GetOpponent(ada).EnemyId);

            // Gives up at once.
            Wait(Ladder.CountdownSeconds + 1);
            var battle = new BattleTestClient(_server, ada).StartRound();
            Assert.Equal("ok", battle.SendEvent(battle_leave));
            battle.WaitForStatus(BattleStatus.End);
            Wait(1);
        }
        Assert.Equal(battles, opponents.Count);
    }

    [Fact]
    public void The_strongest_heroes_fight_for_a_player_who_never_enters()
    {
        using TestClient ada = SignIn("ada"),
            bob = SignIn("bob");
        var party = _server.Game.RunTurn(bob.Player.ID, turn => turn.CreateParty());
        Assert.True(party.Heroes.Count > party.Limit);
        var strongestHeroes = party
            .Heroes.OrderByDescending(hero => hero.Power)
            .Take(party.Limit)
            .Select(hero => "rival-" + hero.Id); // Otherwise, the heroes of both players would have the same ids.
        Join(ada);
        Join(bob);
        Wait(Ladder.CountdownSeconds + 1);
        var battle = new BattleTestClient(_server, ada).StartRound();
        battle.WaitForStatus(BattleStatus.Update);
        var bobsHeroes = battle.LastUpdate.entities.Where(entity => entity.TeamId != battle.Invite.TeamId);
        Assert.Equal(strongestHeroes.Order(), bobsHeroes.Select(entity => entity.Id).Order());

        // The result counts for both players.
        battle.WaitForStatus(BattleStatus.End);
        Wait(1);
        Assert.Equal(1, GetStanding(ada).Wins + GetStanding(ada).Losses);
        Assert.Equal(1, GetStanding(bob).Wins + GetStanding(bob).Losses);
    }

    /// <summary>Ends a rated battle that has not been fought. The end is published twice, but counts once.</summary>
    /// <param name="opponentsLead">By how much the opponent's rating was higher.</param>
    static void EndBattle(Turn turn, bool isWon, double opponentsLead = 0)
    {
        var standing = turn.GetUpdatedStanding();
        standing.Battle = "trial";
        standing.RivalRating = standing.Rating + opponentsLead;
        for (int i = 0; i < 2; i++)
            turn.Publish(
                new BattleEnded(BattleLifecycle.CreateResult("trial", BattleType.RATING_PVP, null, isWon), isWon, [])
            );
    }

    /// <summary>
    /// Against an opponent whose rating is 400 higher, a player is expected to win one of eleven battles. A victory
    /// therefore raises his rating by 10/11 of the largest change, and a defeat lowers it by 1/11.
    /// </summary>
    [Theory]
    [InlineData(400, true, 10), InlineData(400, false, -1), InlineData(-400, true, 1), InlineData(-400, false, -10)]
    public void Unexpected_results_change_a_rating_more_than_expected_ones(
        double opponentsLead,
        bool isWon,
        int elevenths
    )
    {
        using var ada = SignIn("ada");
        RunTurn(ada, turn => EndBattle(turn, isWon, opponentsLead));
        Assert.Equal(Ladder.FirstSwing * elevenths / 11, GetStanding(ada).LastChange, 0.01);
    }

    [Fact]
    public void A_chest_gives_all_its_contents_even_if_the_storage_is_full()
    {
        using var ada = SignIn("ada");
        const string chest = "chest_wood";
        var prize = new ChanceShortItemDto
        {
            Item = ItemType.LOOTBOX.Of(chest),
            MinCount = 1,
            MaxCount = 1,
            DropChance = 1,
        };
        RunTurn(ada, turn => turn.GrantBeyondLimits(ItemType.COIN.Of("wood", 100_000)));

        // The same chest as a gift, as the reward of a battle, and then the chest of the ladder.
        AssertGivesWood(turn => turn.Grant(ItemType.LOOTBOX.Of(chest)));
        AssertGivesWood(turn => turn.GrantBattleRewards([prize], experience: 0, heroes: []));
        RunTurn(ada, turn => turn.GetUpdatedStanding().ChestWins = Ladder.WinsForChest);
        AssertGivesWood(turn => turn.ExecuteRequest(battle_chest_reward, new SimpleStringDto()));

        void AssertGivesWood(Action<Turn> open)
        {
            long wood = GetAmount(ada, "wood");
            RunTurn(ada, open);
            Assert.True(GetAmount(ada, "wood") > wood);
        }
    }

    [Fact]
    public void After_calibration_victories_raise_the_league_and_fill_the_chest()
    {
        // During the calibration, there is no league and no chest.
        using var ada = SignIn("ada");
        for (int i = 0; i < Ladder.CalibrationBattles; i++)
        {
            Assert.Equal(AccountLadderState.RANKING, GetStanding(ada).State);
            Assert.Null(GetStanding(ada).League);
            RunTurn(ada, turn => EndBattle(turn, isWon: i % 2 == 0));
        }
        Assert.Equal(AccountLadderState.PLAYING, GetStanding(ada).State);
        Assert.Equal("bronze", GetStanding(ada).League);
        Assert.Equal(0, GetStanding(ada).ChestWins);
        Assert.Equal(1, CountPushes(ada, ladder_calibration_end));
        Assert.Equal("error_chest_not_earned", ada.SendRequest(battle_chest_reward, new SimpleStringDto()).Error);
        RunTurn(ada, turn => EndBattle(turn, isWon: false));
        Assert.Equal(0, GetStanding(ada).ChestWins);

        // Victories fill the chest, and lead to the next league.
        for (int i = 0; i < Ladder.WinsForChest; i++)
            RunTurn(ada, turn => EndBattle(turn, isWon: true));
        while (GetStanding(ada).League == "bronze")
            RunTurn(ada, turn => EndBattle(turn, isWon: true));
        var rise = Json.Read<PvPRewardDto>(
            CountPushes(ada, pvp_tier_update) == 1 ? ada.GetLastPush(pvp_tier_update) : null
        );
        Assert.Equal("bronze", rise.PastTierId);
        Assert.Equal("silver", rise.NewTierId);
        Assert.True(rise.IsPromotion);
        Assert.Equal("hard", rise.Rewards.Single().TemplateId);

        // On each day, the number of chests is limited.
        for (int taken = 1; taken <= Ladder.ChestsADay + 1; taken++)
        {
            string error = ada.SendRequest(battle_chest_reward, new SimpleStringDto()).Error;
            Assert.Equal(taken <= Ladder.ChestsADay ? "ok" : "error_chest_limit", error);
            RunTurn(ada, turn => turn.GetUpdatedStanding().ChestWins = Ladder.WinsForChest);
        }
        _server.Time.Advance(TimeSpan.FromDays(1));
        Assert.Equal("ok", ada.SendRequest(battle_chest_reward, new SimpleStringDto()).Error);

        // A player leaves his league only below its safe zone. His return does not count as a promotion.
        RunTurn(ada, turn => turn.GetUpdatedStanding().Rating = Ladder.Leagues[1].Tier.DemotionElo + Ladder.Swing / 2);
        RunTurn(ada, turn => EndBattle(turn, isWon: false));
        Assert.Equal("silver", GetStanding(ada).League);
        RunTurn(ada, turn => EndBattle(turn, isWon: false));
        Assert.Equal("bronze", GetStanding(ada).League);
        while (GetStanding(ada).League == "bronze")
            RunTurn(ada, turn => EndBattle(turn, isWon: true));
        CountPushes(ada, pvp_tier_update);
        Assert.Empty(Json.Read<PvPRewardDto>(ada.GetLastPush(pvp_tier_update)).Rewards);

        // A deleted player leaves the ranking.
        RunTurn(ada, turn => turn.Publish(new AccountDeleted()));
        RunTurn(ada, turn => Assert.Null(turn.GetRecords<LadderPlace>().Find($"{turn.Account.Id}")));
    }

    [Fact]
    public void A_victory_that_reaches_the_highest_league_does_not_count_as_won_there()
    {
        using var ada = SignIn("ada");
        RunTurn(
            ada,
            turn =>
            {
                var standing = turn.GetUpdatedStanding();
                standing.State = AccountLadderState.PLAYING;
                standing.League = standing.BestLeague = Ladder.Leagues[^2].Tier.TierId;
                standing.Rating = Ladder.Leagues[^2].Tier.PromotionElo;
            }
        );

        // "crowned" counts the victories in the highest league.
        for (int winsInLeague = 0; winsInLeague < 2; winsInLeague++)
        {
            RunTurn(ada, turn => EndBattle(turn, isWon: true));
            Assert.Equal(Ladder.Leagues[^1].Tier.TierId, GetStanding(ada).League);
            RunTurn(ada, turn => Assert.Equal(winsInLeague, turn.Account.GetStatistic("crowned")));
        }
    }

    [Fact]
    public void A_season_ends_even_while_the_server_is_off_and_rewards_once()
    {
        using var ada = SignIn("ada");
        for (int i = 0; i < Ladder.CalibrationBattles; i++)
            RunTurn(ada, turn => EndBattle(turn, isWon: true));
        var before = GetStanding(ada);
        var shown = ada.SendRequest<ExpandedLadderAccountModel>(ladder_player, new SimpleStringDto()).Place;
        RunTurn(ada, turn => turn.GetUpdatedStanding().ChestWins = Ladder.WinsForChest);
        _server.Time.Advance(TimeSpan.FromDays(3 * Ladder.SeasonDays));
        _server.Step();

        // The player keeps a part of her rating, and must find her league again.
        using var back = new TestClient(_server, "ada");
        back.SignIn();
        Assert.Equal(AccountLadderState.RERANKING, GetStanding(back).State);
        Assert.Null(GetStanding(back).League);
        Assert.Equal(0, GetStanding(back).CalibrationBattlesPlayed);
        Assert.Equal(
            Ladder.FirstRating + (before.Rating - Ladder.FirstRating) * Ladder.CarriedOver,
            GetStanding(back).Rating,
            0.01
        );

        // The reward for the league and place at the end of the season can be collected once.
        var gift = back.Player.LadderReward;
        Assert.Equal("league." + before.League, gift.TierName);
        Assert.Equal(shown, gift.Place);
        long coins = GetAmount(back, "soft");
        Assert.Equal(
            "ok",
            back.SendRequest(ladder_reward_take, new TakeLadderRewardRequestDto { LadderRewardId = gift.Id }).Error
        );
        Assert.Equal(
            "error_season_gift",
            back.SendRequest(ladder_reward_take, new TakeLadderRewardRequestDto { LadderRewardId = gift.Id }).Error
        );
        Assert.True(GetAmount(back, "soft") > coins);
        Assert.Equal(0, CountPushes(back, reward)); // The chest in this gift is not shown a second time.

        // The full chest contains the rewards of the league in which it was filled.
        var league = Ladder.Leagues.Find(league => league.Tier.TierId == before.League);
        var range = ChestLoot.Parse(league.Tier.PossibleBattleReward).Find(entry => entry.Item.Id == "soft").Range;
        coins = GetAmount(back, "soft");
        Assert.Equal("ok", back.SendRequest(battle_chest_reward, new SimpleStringDto()).Error);
        coins = GetAmount(back, "soft") - coins;
        Assert.InRange(coins, range.MinCount, range.MaxCount);

        // The neighbours have kept their places.
        Join(back);
        Wait(Ladder.SearchSeconds + 1);
        var neighbour = GetOpponent(back);
        var place = _server.Game.RunTurn(
            back.Player.ID,
            turn => Json.Copy(turn.GetRecords<LadderPlace>().Find($"{neighbour.EnemyId}"))
        );
        Assert.Equal(place.League, neighbour.EnemyTier);
        Assert.Equal(place.Rating, neighbour.EnemyRating);
    }

    /// <summary>The power was stored when the neighbours were created, but the tables have changed since.</summary>
    [Fact]
    public void A_neighbours_displayed_power_follows_the_current_tables()
    {
        using var ada = SignIn("ada");

        // With these stored ratings, the power would be less than ten.
        RunTurn(
            ada,
            turn =>
                turn.GetNeighbours().ForEach(id => turn.ForPlayer(id).Account.Heroes.ForEach(hero => hero.Rating = 1))
        );
        Join(ada);
        Wait(Ladder.SearchSeconds + 1);
        Assert.InRange(GetOpponent(ada).EnemyPower, 100, 10_000);
    }

    [Fact]
    public void The_hundred_neighbours_are_always_the_same_and_stronger_at_higher_ranks()
    {
        var neighbours = CreateNeighbours();
        Assert.Equal(neighbours, CreateNeighbours());
        Assert.Equal(100, neighbours.Count);
        Assert.Equal(100, neighbours.Select(neighbour => neighbour.Name).Distinct().Count());

        // Each group of 20 is stronger than the one before it.
        var groupPowers = neighbours.Chunk(20).Select(group => group.Sum(neighbour => neighbour.Power)).ToArray();
        Assert.Equal(groupPowers.Distinct().Order(), groupPowers);

        // Each has seven heroes. His level decides how many of them can fight.
        Assert.All(neighbours, neighbour => Assert.Equal(7, neighbour.Heroes));
        Assert.All(
            neighbours,
            neighbour =>
                Assert.Equal(
                    neighbour.Level < 6 ? 3
                        : neighbour.Level < 13 ? 4
                        : 5,
                    neighbour.Fighters
                )
        );
    }

    [Fact]
    public void The_ladder_web_page_shows_all_leagues_or_one()
    {
        var neighbours = CreateNeighbours();
        string weakest = neighbours[0].Name;
        string strongest = neighbours[^1].Name; // In the highest league, the League of Crowns.
        foreach (var (address, isAll) in new[] { ("ladder", true), ("ladder?tier=crown", false) })
        {
            var request = new WebRequest("GET", new("http://127.0.0.1/" + address), Body: null);
            string page = Encoding.UTF8.GetString(_server.Game.HandleRequest(request).Body);
            Assert.Contains($"<td>{strongest}</td>", page);
            Assert.Equal(isAll, page.Contains($"<td>{weakest}</td>"));
        }
    }

    sealed record Neighbour(string Name, int Level, double Rating, int Power, int Heroes, int Fighters);

    static List<Neighbour> CreateNeighbours()
    {
        using var server = new InProcessServer(content: BuiltContent.Game);
        return server.Game.RunTurn(
            server.Game.GetOrCreateGuest("ada"),
            turn =>
                turn.GetNeighbours()
                    .ConvertAll(id =>
                    {
                        var person = turn.ForPlayer(id);
                        var party = person.CreateParty();
                        return new Neighbour(
                            person.Account.Info.Name,
                            person.Account.Level,
                            person.GetUpdatedStanding().Rating,
                            party.Heroes.Sum(hero => hero.Power),
                            party.Heroes.Count,
                            party.Limit
                        );
                    })
        );
    }
}
