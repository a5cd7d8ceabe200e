/*
 * Adds leaderboard data to a category item. Leaderboard stays null until SetLeaderboardData is
 * called, since the constructor takes only the id and the config.
 */
namespace Korvo.Game.Ladder;

using Korvo.Engine;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>A tab of the leaderboard.</summary>
public sealed class LeaderboardCategory(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig)
{
    public LadderLeaderboardData Leaderboard { get; private set; }

    public void SetLeaderboardData(LadderLeaderboardData leaderboard) => Leaderboard = leaderboard;

    public sealed class LeaderboardCategoryFactory : Factory<string, LeaderboardCategory>;
}
