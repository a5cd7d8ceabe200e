namespace Korvo.Tests.Modes;

using Korvo.Game.Controllers;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

/// <summary>How the client's models represent the server's data about the ladder.</summary>
public sealed class LadderModelTests : SignedInFixture
{
    LadderStorage Ladder => _pair.GetService<LadderStorage>();

    /// <summary>Creates three leagues. Their ranges overlap, so that a few lost points do not lead to a demotion.</summary>
    /// <param name="loot">The possible contents of the chest in league b.</param>
    List<LadderLeague> CreateLeagues(string loot = null)
    {
        Ladder.LadderSeasonData.UpdateData(
            new()
            {
                SeasonTiers =
                [
                    CreateTier("a", below: null, above: "b", from: 0, to: 100),
                    CreateTier("b", below: "a", above: "c", from: 90, to: 200, loot),
                    CreateTier("c", below: "b", above: null, from: 190, to: 0),
                ],
            }
        );
        return Ladder.LadderSeasonData.LadderLeagues;
    }

    static SeasonTierInfoModel CreateTier(
        string id,
        string below,
        string above,
        int from,
        int to,
        string loot = null
    ) =>
        new()
        {
            TierId = id,
            PreviousTierId = below,
            NextTierId = above,
            DemotionElo = from,
            PromotionElo = to,
            PossibleBattleReward = loot,
        };

    /// <summary>Puts the player into league b.</summary>
    void EnterLeagueB(double rating)
    {
        Ladder.LadderPlayerData.UpdateData(
            new ExpandedLadderAccountModel { EloRating = rating, TierId = "b" },
            Ladder.LadderSeasonData.LadderLeagues
        );
        Ladder.SetPlayerCurrentLeague("b");
    }

    [Fact]
    public void The_bars_are_empty_without_data_and_no_number_without_a_target()
    {
        var player = Ladder.LadderPlayerData;
        Assert.Equal((0f, 0f), (player.ChestWinsSliderProgress, player.CalibrationBattleProgress));

        player.UpdateData(new ExpandedLadderAccountModel(), leagues: null);
        Assert.Equal((float.NaN, float.NaN), (player.ChestWinsSliderProgress, player.CalibrationBattleProgress));
    }

    [Fact]
    public void The_next_league_is_locked_until_the_player_is_promoted()
    {
        var leagues = CreateLeagues();

        // League c already begins at 190, so that its players can lose a few points. But the promotion needs 200.
        EnterLeagueB(rating: 195.9);
        Assert.Equal([("a", false), ("b", false), ("c", true)], leagues.Select(league => (league.Id, league.IsLocked)));
    }

    [Fact]
    public void The_screens_show_that_a_league_begins_where_the_one_below_it_ends()
    {
        var leagues = CreateLeagues();
        EnterLeagueB(rating: 195.9); // The player's own rating does not matter.
        Assert.Equal([0, 100, 200], leagues.Select(league => league.DemotionElo.Value));
        Assert.Equal([100, 200, 0], leagues.Select(league => league.PromotionElo.Value)); // The highest has no end.
    }

    [Fact]
    public void The_screens_find_the_current_league_in_the_cache()
    {
        var leagues = CreateLeagues();
        EnterLeagueB(rating: 150);
        Assert.Same(leagues[1], _pair.GetService<CacheDataController>().GetData("cache_CurrentLeague"));
    }

    [Fact]
    public void The_possible_rewards_of_a_league_are_grouped_by_type()
    {
        string loot = string.Join(
            ';',
            "recipe:make_axe_1",
            "recipe:make_belt_1",
            "item:Armor_Cloth_Body:1:3:8:8",
            "item:Wpn_Sword_2H:2:4:5:5",
            "coin:crystal:1",
            "coin:steel:4:6", // From 4 to 6 pieces.
            "gold:soft:9"
        );
        var league = CreateLeagues(loot)[1];
        Assert.Equal(2, league.PossibleRecipesCount);
        Assert.Equal(2, league.PossibleArtifactsCount);
        Assert.Equal(2, league.PossibleResourcesCount);
        Assert.Equal([1, 4], league.PossibleResources.Cast<PlayerChanceCurrency>().Select(item => item.MinCount));
        Assert.Equal(1, league.PossibleGoldCount);
        Assert.Equal(6, league.PossibleRewardsWithUILimitsCount); // The screen has no room for the seventh.
    }

    [Fact]
    public void The_range_of_rarities_covers_all_gear_of_a_league()
    {
        const string commonToRare = "item:Armor_Cloth_Body:1:3:8:8";
        const string uncommonToEpic = "item:Wpn_Sword_2H:2:4:5:5";
        const string otherLoot = "recipe:make_axe_1;coin:crystal:1;gold:soft:9";
        var leagues = CreateLeagues($"{otherLoot};{commonToRare};{uncommonToEpic}");
        Assert.Equal((Rarity.Common, Rarity.Epic), (leagues[1].MinArtifactsRarity, leagues[1].MaxArtifactsRarity));

        // Without gear, the minimum is above the maximum.
        Assert.Equal((Rarity.Astral, Rarity.Common), (leagues[0].MinArtifactsRarity, leagues[0].MaxArtifactsRarity));
    }

    [Fact]
    public void A_refused_request_does_not_stop_the_rest_of_the_ladder_refresh()
    {
        var received = new List<string>();
        foreach (string message in (string[])["ChestRewardsCollected", "LadderUpdated"])
            _pair.GetService<UIMessenger>().Subscribe(message, _ => received.Add(message));
        bool isComplete = false;
        _pair.Server.FakeReplies[RemoteEventName.ladder_season] = new() { Error = "error_mission_locked" };
        _pair
            .GetService<LadderController>()
            .UpdateAllLadderData(onUpdateComplete: () => isComplete = true, eventRaising: "ChestRewardsCollected");

        _pair.Step(20);
        Assert.Equal(["ChestRewardsCollected", "LadderUpdated"], received);
        Assert.True(isComplete);

        // The replies to the other two requests have arrived, with all players of the list and the victories for a chest.
        Assert.Equal(100, Ladder.LeaderboardData.TopLeaderboard.Count);
        Assert.Equal(3, Ladder.LadderPlayerData.ChestWinsTarget.Value);
    }
}
