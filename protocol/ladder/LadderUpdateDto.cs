namespace Korvo.Game.DTO;

/// <summary>Sent when a battle has changed the player's rating.</summary>
public sealed class LadderUpdateDto
{
    public float PreviousEloRating;
    public float CurrentEloRating;
}

/// <summary>Sent when the player's first battles of a season have decided his league.</summary>
public sealed class CalibrationEndDto
{
    public double CurrentEloRating;
    public string CurrentTierId;
    public bool EarlyEnd;
}

/// <summary>Sent when the player has moved to another league.</summary>
public sealed class PvPRewardDto
{
    public string NewTierId;
    public string PastTierId;
    public List<InventoryItemDto> Rewards;
    public bool IsPromotion;
}
