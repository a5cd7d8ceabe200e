namespace Korvo.Tests.Modes;

using Korvo.Game.Controllers;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.UI;

/// <summary>How the client's models represent the server's data about the ladder.</summary>
public sealed class LadderModelTests : SignedInFixture
{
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
                    CreateTier("a", null, "b", 0, 100),
                    CreateTier("b", "a", "c", 90, 200, Loot),
                    CreateTier("c", "b", null, 190, 0),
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
        Assert.Equal([0, 100, 200], leagues.Select(league => league.DemotionElo.Value));
        Assert.Equal([100, 200, 0], leagues.Select(league => league.PromotionElo.Value));
        Assert.Same(leagues[1], _pair.GetService<CacheDataController>().GetData("cache_CurrentLeague"));

        var own = leagues[1];
        Assert.Equal(2, own.PossibleRecipesCount);
        Assert.Equal(2, own.PossibleArtifactsCount);
        Assert.Equal(2, own.PossibleResourcesCount);
        Assert.Equal(1, own.PossibleGoldCount);
        Assert.Equal(6, own.PossibleRewardsWithUILimitsCount);
        Assert.Equal(Rarity.Common, own.MinArtifactsRarity);
        Assert.Equal(Rarity.Epic, own.MaxArtifactsRarity);
        Assert.Equal(Rarity.Astral, leagues[0].MinArtifactsRarity);
        Assert.Equal(Rarity.Common, leagues[0].MaxArtifactsRarity);
        Assert.Equal([1, 4], own.PossibleResources.Cast<PlayerChanceCurrency>().Select(item => item.MinCount));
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
        Assert.Equal(100, Ladder.LeaderboardData.TopLeaderboard.Count);
        Assert.Equal(3, Ladder.LadderPlayerData.ChestWinsTarget.Value);
    }
}
