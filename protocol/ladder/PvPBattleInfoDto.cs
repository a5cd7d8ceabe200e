namespace Korvo.Game.DTO;

/// <summary>Whether battles against other players are open, and what they cost.</summary>
public sealed class PvPBattleInfoDto
{
    public bool RegularPvpAvailable;
    public bool RatingPvpAvailable;
    public List<ShortItemDto> RegularPvpPrice;
    public List<ShortItemDto> RatingPvpPrice;
}
