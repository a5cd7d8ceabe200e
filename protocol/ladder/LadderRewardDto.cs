namespace Korvo.Game.DTO;

/// <summary>The reward of a finished ladder season that waits to be taken.</summary>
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
