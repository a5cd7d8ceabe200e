namespace Korvo.Tests.Modes;

using Korvo.Game.Controllers;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

/// <summary>How the client's models represent the server's data about the ladder.</summary>
public sealed class LadderModelTests : SignedInFixture
{
    /// <summary>Gear has its lowest and highest rarity after its type.</summary>
    const string Loot =
        "recipe:make_axe_1;recipe:make_belt_1;item:Armor_Cloth_Body:1:3:8:8;item:Wpn_Sword_2H:2:4:5:5;coin:crystal:1;coin:steel:4:6;gold:soft:9";

    LadderStorage Ladder => _pair.GetService<LadderStorage>();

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

    [Fact]
    public void Only_leagues_above_the_current_one_are_locked()
    {
        Ladder.LadderSeasonData.UpdateData(
            new()
            {
                SeasonTiers =
                [
                    CreateTier("a", below: null, above: "b", from: 0, to: 100),
                    CreateTier("b", below: "a", above: "c", from: 90, to: 200, Loot),
                    CreateTier("c", below: "b", above: null, from: 190, to: 0),
                ],
            }
        );
        Ladder.LadderPlayerData.UpdateData(
            new ExpandedLadderAccountModel { EloRating = 195.9, TierId = "b" },
            Ladder.LadderSeasonData.LadderLeagues
        );
        Ladder.SetPlayerCurrentLeague("b");
        var leagues = Ladder.LadderSeasonData.LadderLeagues;
        Assert.Equal([false, false, true], leagues.Select(league => league.IsLocked));

        // The player sees where the next league begins. He is only demoted below the safe zone.
        Assert.Equal([0, 100, 200], leagues.Select(league => league.DemotionElo.Value));
        Assert.Equal([100, 200, 0], leagues.Select(league => league.PromotionElo.Value));
        Assert.Same(leagues[1], _pair.GetService<CacheDataController>().GetData("cache_CurrentLeague"));
    }

    [Fact]
    public void The_possible_rewards_of_a_league_are_grouped_by_type()
    {
        Ladder.LadderSeasonData.UpdateData(
            new()
            {
                SeasonTiers =
                [
                    CreateTier("a", below: null, above: "b", from: 0, to: 100),
                    CreateTier("b", below: "a", above: null, from: 90, to: 0, Loot),
                ],
            }
        );
        var empty = Ladder.LadderSeasonData.LadderLeagues[0];
        var own = Ladder.LadderSeasonData.LadderLeagues[1];
        Assert.Equal(2, own.PossibleRecipesCount);
        Assert.Equal(2, own.PossibleArtifactsCount);
        Assert.Equal(2, own.PossibleResourcesCount);
        Assert.Equal(1, own.PossibleGoldCount);
        Assert.Equal(6, own.PossibleRewardsWithUILimitsCount); // There is no room for the seventh.
        Assert.Equal([1, 4], own.PossibleResources.Cast<PlayerChanceCurrency>().Select(item => item.MinCount));

        Assert.Equal(Rarity.Common, own.MinArtifactsRarity);
        Assert.Equal(Rarity.Epic, own.MaxArtifactsRarity);

        // Without gear, the minimum is above the maximum.
        Assert.Equal(Rarity.Astral, empty.MinArtifactsRarity);
        Assert.Equal(Rarity.Common, empty.MaxArtifactsRarity);
    }

    [Fact]
    public void A_refused_request_does_not_stop_the_rest_of_the_ladder_refresh()
    {
        var received = new List<string>();
        foreach (string message in (string[])["ChestRewardsCollected", "LadderUpdated"])
            _pair.GetService<UIMessenger>().Subscribe(message, _ => received.Add(message));
        bool isComplete = false;
        _pair.Server.FakeReplies[RemoteEventName.ladder_season] = new() { Error = "error_mission_locked" };
        _pair.GetService<LadderController>().UpdateAllLadderData(() => isComplete = true, "ChestRewardsCollected");
        _pair.Step(20);
        Assert.Equal(["ChestRewardsCollected", "LadderUpdated"], received);
        Assert.True(isComplete);

        // The replies to the other two requests have arrived.
        Assert.Equal(100, Ladder.LeaderboardData.TopLeaderboard.Count);
        Assert.Equal(3, Ladder.LadderPlayerData.ChestWinsTarget.Value);
    }
}
