/*
 * Carries the player's achievements as plain data, each with its progress values, reward list and
 * reward-taken flag.
 */
namespace Korvo.Game.Achievements;

public sealed class AchievementsDto
{
    public List<AchievementDto> Achievements;
}

public sealed class AchievementDto
{
    public string Id;
    public int Value;
    public int MaxValue;
    public bool IsRewardTaken;
    public List<ShortItemDto> Reward;
    public int CompleteTime;
}
