namespace Korvo.Game.DTO;

/// <summary>Tells how a battle changed the player's rating.</summary>
public sealed class LadderUpdateDto
{
    public float PreviousEloRating;
    public float CurrentEloRating;
}

/// <summary>Tells the rank that the first battles of a season led to.</summary>
public sealed class CalibrationEndDto
{
    public double CurrentEloRating;
    public string CurrentTierId;
    public bool EarlyEnd;
}

/// <summary>Tells that the player has changed leagues.</summary>
public sealed class PvPRewardDto
{
    public string NewTierId;
    public string PastTierId;
    public List<InventoryItemDto> Rewards;
    public bool IsPromotion;
}
