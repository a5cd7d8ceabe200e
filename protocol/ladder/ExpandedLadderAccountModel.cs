namespace Korvo.Remote;

/// <summary>The player's own standing in the ladder.</summary>
public sealed class ExpandedLadderAccountModel : RemoteModel
{
    public double EloRating;
    public string TierId;
    public int CurrentBattleCountForChest;
    public int TargetBattleCountForChest;
    public int CalibrationBattlesPlayed;
    public int CalibrationBattlesNeeded;
    public double MaxEloRating;
    public string MaxTierId;
    public double EloRatingDelta;
    public int Wins;
    public int Looses;
    public int Place;
    public int PlaceDelta;
    public bool ChangeTier;
    public AccountLadderState state;
    public int RewardChestCollectedCount;
    public int RewardChestDailyLimit;
    public long RewardChestDailyCooldown;
    public List<ShortItemDto> Price;
}

/// <summary>What is shown of it beside the start of a battle.</summary>
public sealed class ShortLadderAccountModel : RemoteModel
{
    public double EloRating;
    public string TierId;
    public List<ShortItemDto> Price;
}
