namespace Korvo.Protocol;

/// <summary>The statistics of a player, his achievements, and rewards that he gets only once.</summary>
public sealed class FeatTables
{
    /// <summary>The ids of everything that is counted for the player's profile.</summary>
    public List<string> Statistics = [];
    public List<AchievementTerms> Achievements = [];

    /// <summary>The reward for linking the account to the web platform.</summary>
    public List<ShortItemDto> LinkReward = [];

    /// <summary>The reward for downloading all content.</summary>
    public List<ShortItemDto> DownloadReward = [];

    /// <summary>The level of the player at which guests have to link their accounts.</summary>
    public int RegistrationLevel = int.MaxValue;
}

/// <summary>An achievement: the value that one of the statistics must reach.</summary>
public sealed class AchievementTerms
{
    public string Id;
    public string Statistic;
    public int Goal;
    public List<ShortItemDto> Reward = [];
}
