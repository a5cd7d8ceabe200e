namespace Korvo.Game.DTO;

/// <summary>The reward for a finished season, which the player has not collected yet.</summary>
public sealed class LadderRewardDto
{
    public string Id;
    public List<ShortItemDto> Rewards;
    public string SeasonName;
    public string SeasonDescription;
    public string SeasonIcon;
    public string TierName;
    public string TierDescription;
    public string TierIcon;
    public int Place;
}
