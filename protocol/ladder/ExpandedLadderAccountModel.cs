namespace Korvo.Remote;

/// <summary>The player's rating, league and progress in the ladder.</summary>
public sealed class ExpandedLadderAccountModel : RemoteModel
{
    public double EloRating;

    /// <summary>The player's league; null until his first battles have decided it.</summary>
    public string TierId;

    /// <summary>The victories since the last chest.</summary>
    public int CurrentBattleCountForChest;
    public int TargetBattleCountForChest;
    public int CalibrationBattlesPlayed;
    public int CalibrationBattlesNeeded;
    public double MaxEloRating;
    public string MaxTierId;
    public double EloRatingDelta;
    public int Wins;
    public int Looses;

    /// <summary>0 if the player has no place yet.</summary>
    public int Place;
    public int PlaceDelta;
    public bool ChangeTier;
    public AccountLadderState state;
    public int RewardChestCollectedCount;
    public int RewardChestDailyLimit;

    /// <summary>Seconds until the daily limit is reset.</summary>
    public long RewardChestDailyCooldown;

    /// <summary>The price of a battle.</summary>
    public List<ShortItemDto> Price;
}

/// <summary>The part of the player's ladder data that is shown before a battle.</summary>
public sealed class ShortLadderAccountModel : RemoteModel
{
    public double EloRating;
    public string TierId;
    public List<ShortItemDto> Price;
}
