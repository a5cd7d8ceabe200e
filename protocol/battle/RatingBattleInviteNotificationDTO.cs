namespace Korvo.Game.DTO;

/// <summary>Sent when an opponent for a rated battle has been found.</summary>
public sealed class RatingBattleInviteNotificationDTO
{
    public string EnemyName;
    public float EnemyLvl;
    public int EnemyPower;
    public double EnemyRating;
    public string EnemyTier;
    public string NotificationTime;

    /// <summary>Seconds until the battle starts.</summary>
    public int TimeToStart;
    public int EnemyId;
}
