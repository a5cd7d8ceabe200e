namespace Korvo.Game.DTO;

/// <summary>A reward that the server grants unasked.</summary>
public sealed class RewardDto
{
    public BaseRewardContainer RewardContainer;
}
