namespace Korvo.Protocol;

/// <summary>What the server counts for a player, what he gets for it, and the gifts that he gets once.</summary>
public sealed class FeatTables
{
    /// <summary>The ids of all that is counted, as players see them in their profile.</summary>
    public List<string> Statistics = [];
    public List<AchievementTerms> Achievements = [];
    public List<ShortItemDto> LinkReward = [];
    public List<ShortItemDto> DownloadReward = [];

    /// <summary>The player's level from which a guest has to link an account.</summary>
    public int RegistrationLevel = int.MaxValue;
}

/// <summary>A goal: so much of something that is counted.</summary>
public sealed class AchievementTerms
{
    public string Id;
    public string Statistic;
    public int Goal;
    public List<ShortItemDto> Reward = [];
}
